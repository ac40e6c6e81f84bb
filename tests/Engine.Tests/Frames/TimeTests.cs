/*
 * Exercises values that are recomputed on demand, with time as one of their inputs: an Observable
 * is the source, a Derived computes from what it reads, and a Reaction reports changed results.
 * The tests count evaluations or collect what a reaction reports, then compare the exact outcome.
 * Time moves by hand, so a test advances the clock first and runs frames afterwards for reactions
 * to notice.
 */
using System.Runtime.CompilerServices;

namespace Engine.Tests.Frames;

public sealed class TimeTests : RuntimeTest
{
    [Fact]
    public void Values_that_follow_from_each_other_are_let_go_together()
    {
        var source = new Observable<int>(1);
        var reads = 0;
        var first = new Derived<bool>(() => source.Value > 0);
        var second = new Derived<int>(() =>
        {
            reads++;
            return first.Value ? 1 : 0;
        });
        Assert.Equal(1, second.Value);

        // Nothing observes the value, so a change computes nothing; the next read returns the current value.
        source.Value = 2;
        source.Value = -1;
        Assert.Equal(1, reads);
        Assert.Equal(0, second.Value);
    }

    [Fact]
    public void What_nobody_asks_for_any_more_is_not_kept_by_what_never_changes()
    {
        var source = new Observable<int>(1);
        using var shown = new Reaction<int>(null, () => source.Value, static _ => { });
        // The reaction keeps the source observed and alive, so this fails if the source holds on
        // to the sums that once read it.
        var old = Enumerable.Range(0, 100).Select(_ => Ask(source)).ToArray();
        GC.Collect();
        Assert.DoesNotContain(old, static value => value.IsAlive);
    }

    [Fact]
    public void Whoever_reads_the_date_hears_when_the_next_second_begins()
    {
        var shown = new List<int>();
        using var countdown = new Reaction<int>(null, () => 60 - Runtime.Time.UtcNow.Second, shown.Add);
        // The clock starts at second 0: 0.7 stays within it, 1.4 reaches second 1 and gives 59,
        // and 11.4 gives 49.
        RealClock.Advance(0.7);
        Frames(1);
        RealClock.Advance(0.7);
        Frames(2);
        RealClock.Advance(10);
        Frames(2);
        Assert.Equal([60, 59, 49], shown);
    }

    [Fact]
    public void Derived_values_are_worked_out_when_somebody_wants_them_and_only_after_a_change()
    {
        var (price, reads) = (new Observable<int>(5), 0);
        var isDear = new Derived<bool>(() =>
        {
            reads++;
            // While the price is 7 or less, && stops before the clock is read, so the first result
            // does not depend on time.
            return price.Value > 7 && Runtime.Time.UtcNow.Second < 58;
        });
        Assert.Equal((false, false, 1), (isDear.Value, isDear.Value, reads));
        (price.Value, price.Value) = (6, 8);
        Assert.Equal((true, 2), (isDear.Value, reads));

        // A change by time alone is noticed a little later.
        for (var second = 0; second < 55; second++)
            Pass();

        Assert.InRange(reads, 2, 3);
        for (var second = 0; second < 4; second++)
            Pass();

        Assert.False(isDear.Value);

        // A reaction runs only when the derived value differs.
        var heard = new List<bool>();
        // The selector boxes a new bool at each evaluation, so results must be compared by value.
        // The follower starts at second 59 with false and hears true once the minute turns over.
        using var follower = new Reaction<object>(null, () => isDear.Value, _ => heard.Add(isDear.Value));
        (price.Value, price.Value) = (9, 10);
        for (var second = 0; second < 10; second++)
            Pass();

        Assert.Equal([false, true], heard);

        void Pass()
        {
            RealClock.Advance(1);
            Frames(1);
        }
    }

    [Fact]
    public void A_day_ends_at_the_players_own_midnight()
    {
        var clock = new ManualClock { Zone = TimeZoneInfo.CreateCustomTimeZone("West", TimeSpan.FromHours(-5), null, null) };
        using var runtime = new Runtime(new RuntimeOptions { RealClock = clock });
        var days = new List<int>();
        using var mission = new Reaction<int>(null, () => runtime.Time.LocalNow.Day, days.Add);
        // The clock starts at midnight UTC, which is 19:00 on the 31st in this zone; this step
        // ends at 23:59:59.
        clock.Advance(5 * 3600 - 1);
        runtime.Frame(0.1);
        Assert.Equal([31], days);

        clock.Advance(1);
        runtime.Frame(0.1);
        Assert.Equal([31, 1], days);
    }

    /// <summary>
    /// Not inlined, so that no local of this method lingers in the caller's frame and keeps sum
    /// alive through the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Ask(Observable<int> source)
    {
        var (first, second) = (new Derived<int>(() => source.Value), new Derived<int>(() => source.Value + 1));
        var sum = new Derived<int>(() => first.Value + second.Value);
        Assert.Equal(3, sum.Value);
        return new WeakReference(sum);
    }
}
