/*
 * Checks how several applications of one status are combined, how they end, and what clients get
 * to see of it. Most tests use a status that adds its amount to Power, so that the sum tells which
 * applications are still active. Power is read on the server right after a change, while effects
 * are read from the client's StatusDisplay after some ticks. The last test also covers the reuse
 * of ended applications.
 */
using System.Globalization;
using Game.Match.Effects;
using Game.Match.Status;

namespace Game.Match.Tests.Status;

public sealed class StackingTests
{
    /// <summary>The applications are written as source, amount, "x" and ticks. The amounts are the resulting sums of the following ticks.</summary>
    [Theory]
    [InlineData("Overwrite", "A5x4 B2x2", "2 2 0")]
    [InlineData("Overwrite", "A5x2 A5x4", "5 5 5 5 0")]
    [InlineData("KeepCurrent", "A5x3 B2x9", "5 5 5 0")]
    [InlineData("AlwaysStack", "A5x3 A2x2", "7 7 5 0")]
    [InlineData("OverwriteSameSource", "A5x9 B2x2 A1x4", "3 3 1 1 0")]
    [InlineData("ParallelMax", "A3x5 B5x1 C5x3 D-4x2", "5 5 5 3 3 0")]
    [InlineData("ParallelMax", "A-3x2 B2x4", "-3 -3 2 2 0")]
    public void Applications_of_one_status_meet_as_its_strategy_says(string strategy, string applications, string amounts)
    {
        using var world = new StatusWorld($"<StatusValueModifierStatusBehaviour name='Boost' statusValue='@Power' stackStrategy='{strategy}'/>");
        foreach (var application in applications.Split(' '))
        {
            // In "D-4x2" the letter is cut off first, which leaves -4 and 2. The letter itself
            // serves as the source, since a char converts to the number that Add expects.
            var numbers = application[1..].Split('x').Select(static number => int.Parse(number, CultureInfo.InvariantCulture)).ToArray();
            world.Add("Boost", numbers[1], source: application[0], numbers[0], EffectType.Rage);
        }

        foreach (var amount in amounts.Split(' '))
        {
            // The value is read before the tick, so the first amount is the sum right after
            // applying. With ParallelMax the amount furthest from zero counts: -3 beats 2 for two
            // ticks, then 2 has two ticks left. With OverwriteSameSource, A1 replaces A5 and adds
            // to B2, which gives 3 3 1 1 0.
            Assert.Equal(float.Parse(amount, CultureInfo.InvariantCulture), world.Power());
            world.Match.Ticks(1);
        }

        // The extra ticks give the client time to follow before its value and its last effect are
        // checked.
        world.Match.Ticks(3);
        Assert.Equal(0, world.Power(world.Match.Clients[0]));
        Assert.EndsWith("-Rage", world.Shown(), StringComparison.Ordinal);
    }

    /// <summary>Two players slow down the same enemy, one after the other.</summary>
    [Fact]
    public void An_effect_goes_on_while_another_application_has_it_too()
    {
        using var world = new StatusWorld("<StatusValueModifierStatusBehaviour name='Slow' statusValue='@Power' stackStrategy='ParallelMax'/>");
        world.Add("Slow", 2, source: 1, value: -3, EffectType.SlowStatus);
        world.Add("Slow", 4, source: 2, value: -3, EffectType.SlowStatus);
        // The first application ends after two ticks and the second after four. One start and one
        // stop in all show that the second did not start the effect anew, and that the end of the
        // first did not stop it.
        world.Match.Ticks(8);
        Assert.Equal("+SlowStatus -SlowStatus", world.Shown());
    }

    [Fact]
    public void A_refused_application_leaves_no_effect_behind()
    {
        using var world = new StatusWorld("<DamageOverTimeStatusBehaviour name='Fire' overwriteHigher='true'/>");
        world.Add("Fire", 5, effect: EffectType.Flames);
        // Neither fire states a damage, so the second is not higher and is refused. Had it been
        // accepted, its nine ticks would keep the status alive past the check after six.
        world.Add("Fire", 9, effect: EffectType.Flames);
        world.Match.Ticks(6);
        Assert.False(world.Has("Fire"));

        // A client that joins now must not show the effect.
        world.Begin();
        // Begin sets a referee only on the sides that exist when it is called, so it is called
        // again after the client has joined.
        world.Match.AddClient();
        world.Begin();
        world.Match.Ticks(5);
        Assert.Equal("", world.Shown(client: 1));
        Assert.Equal("+Flames +Flames -Flames", world.Shown());
    }

    [Fact]
    public void A_status_ends_early_late_or_never_as_whoever_applied_it_decides()
    {
        using var world = new StatusWorld("<TimedStatusBehaviour name='Mark' stackStrategy='AlwaysStack'/><TimedStatusBehaviour name='Spot'/>");
        var mark = world.Add("Mark", 3)!;
        // Three ticks and two more make five: Mark is still there after four and gone after the
        // fifth.
        mark.AddTicksToDuration(2);
        var spot = world.Add("Spot")!;
        world.Match.Ticks(4);
        Assert.True(world.Has("Mark"));
        world.Match.Ticks(1);
        Assert.False(world.Has("Mark"));

        world.Match.Ticks(50);
        Assert.True(world.Has("Spot"));
        // Removing through the instance only takes effect with the next tick, unlike
        // StatusWorld.Remove, whose result the other tests read at once.
        spot.Remove();
        Assert.True(world.Has("Spot"));
        world.Match.Ticks(1);
        Assert.False(world.Has("Spot"));
    }

    [Fact]
    public void Sources_are_told_apart_where_the_strategy_allows()
    {
        using var world = new StatusWorld("""
            <StatusValueModifierStatusBehaviour name='Each' statusValue='@Power' stackStrategy='OverwriteSameSource'/>
            <StatusValueModifierStatusBehaviour name='One' statusValue='@Power'/>
            <StatusValueModifierStatusBehaviour name='All' statusValue='@Power' stackStrategy='AlwaysStack'/>
            """);
        // The removal by source from All below reports an error that this test wants to read.
        world.Match.ExpectsErrors = true;
        // The amounts 1, 2, 4 and 8 make each sum unambiguous: 6 can only be 2 + 4, and 10 only 2
        // + 8.
        world.Add("Each", source: 1, value: 1);
        world.Add("Each", source: 2, value: 2);
        world.Remove("Each", source: 1);
        Assert.Equal(2, world.Power());

        world.Add("One", source: 1, value: 4);
        // One was applied by source 1, so a removal for source 2 changes nothing.
        world.Remove("One", source: 2);
        Assert.Equal(6, world.Power());
        world.Remove("One", source: 1);
        Assert.Equal(2, world.Power());

        world.Add("All", source: 1, value: 8);
        // AlwaysStack refuses a removal by source: the 8 stays and an error is reported. Only the
        // removal without a source takes it away.
        world.Remove("All", source: 1);
        Assert.Equal(10, world.Power());
        Assert.Equal("Can't Remove Behaviour using Source for Strategy 'Always Stack'", Assert.Single(world.Match.Errors).Text);
        world.Remove("All");
        Assert.Equal(2, world.Power());
    }

    [Fact]
    public void What_one_status_leaves_serves_the_next_but_a_hand_on_the_first_does_not_reach_it()
    {
        using var world = new StatusWorld("<StatusValueModifierStatusBehaviour name='Boost' statusValue='@Power' stackStrategy='OverwriteSameSource'/>", clients: 0);
        var first = world.Add("Boost", 2, source: 1, value: 5)!;
        // The first application lasted two ticks, so it has ended here, and the test goes on
        // holding its instance.
        world.Match.Ticks(4);

        var boost = world.Match.Server.Run(() => world.Asset<StatusBehaviour>("Boost"));
        // The asset and the dictionary are made before the measurement, so that only what Apply
        // itself allocates is counted.
        var amount = new Dictionary<string, float> { [StatusAttributes.Value] = 3 };
        var garbage = 0L;
        for (var i = 0; i < 5; i++)
        {
            // Each round overwrites the number, so only the fifth has to be free of allocations.
            // The earlier rounds may still allocate. The counter belongs to the current thread, so
            // both readings are taken inside the same call.
            garbage = world.Match.Server.Run(() =>
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                world.Carrier.Apply(boost, 3, source: 2, amount, EffectType.Rage);
                return GC.GetAllocatedBytesForCurrentThread() - before;
            });
            // The old instance must not end the new application: its amount of 3 is still there
            // two ticks later, and gone after four because it lasts three.
            first.Remove();
            world.Match.Ticks(2);
            Assert.Equal(3, world.Power());
            world.Match.Ticks(2);
            Assert.Equal(0, world.Power());
        }

        Assert.Equal(0, garbage);
    }
}
