/*
 * Runs a single PlateLayout frame by frame over made-up plates and checks where the plates come to
 * rest and how they move on the way. Gather builds the plates with the own player's at index 0,
 * and Settle arranges them until their values can be compared exactly. Lift and opacities carry
 * over from one Arrange to the next, so a test has to let the plates settle before it judges a
 * final state.
 */
using System.Numerics;
using Game.Match.WorldHud;

namespace Game.Match.Tests.WorldHud;

public sealed class PlateLayoutTests
{
    private const float Frame = 1 / 60f;

    private readonly PlateLayout _layout = new();

    /// <summary>The positions of other players in relation to the own player.</summary>
    public static TheoryData<string, Vector2[]> Heaps => new()
    {
        { "at one place", [new(1, 0), new(2, 0), new(3, 0)] },
        { "in front and behind", [new(10, -20), new(-15, 25)] },
        { "beside each other", [new(120, 5), new(-130, -8)] },
        { "five of them", [new(60, 30), new(-50, -25), new(20, 50), new(-90, 12)] },
        { "two pairs", [new(30, 20), new(300, 10), new(320, 25)] },
        { "a stair", [new(170, 15), new(340, 30), new(510, 45)] },
        { "far too many", [.. Enumerable.Range(1, 31).Select(static i => new Vector2(i * 37 % 90 - 45, i * 23 % 70 - 35))] },
    };

    [Theory]
    [MemberData(nameof(Heaps))]
    public void Nothing_that_is_read_in_a_heap_covers_anything_else(string heap, Vector2[] others)
    {
        // The own plate must end unlifted and fully opaque. The first three others must show their
        // health too, unless there are more than five others, which only the heap of 31 reaches.
        var plates = Gather(others);
        var shown = Settle(plates);
        Assert.Equal((0, 1), (plates[0].Lift, plates[0].HealthOpacity));
        Assert.All(plates[1..Math.Min(plates.Length, 4)], plate => Assert.True(plate.HealthOpacity == 1 || others.Length > 5, $"nobody reads how somebody is {heap}"));
        var read = plates.Where(static plate => plate.HealthOpacity > 0).Select(static plate => plate.LiftedHealth)
            .Concat(plates.Where(static plate => plate.NameOpacity > 0).Select(static plate => plate.LiftedName)).ToArray();
        // Compares each visible bar or name with those before it, so every pair is checked once.
        // The negative expansion lets edges touch or overlap slightly without failing.
        for (var i = 0; i < read.Length; i++)
            Assert.All(read[..i], other => Assert.False(other.Expand(-2.1f).Overlaps(read[i].Expand(-2.1f)), $"{other} and {read[i]} {heap}"));

        // Fresh plates in reverse order must settle to the same values, so neither the order of
        // the plates nor what the layout did before may decide the result.
        Assert.Equal(shown, Settle([.. Gather(others).Reverse()]).Reverse());
    }

    [Fact]
    public void Whoever_runs_around_the_player_glides_past_him_without_blinking()
    {
        const int frames = 600;
        var (plates, covered) = (Gather([new(90, 0), new(20, 60)]), 0);
        Settle(plates);
        // The angle grows by 0.03 a frame, which makes 18 radians or nearly three laps. Lifts are
        // noted before each move, so a plate that jumps by more than 20 in one frame fails.
        for (var i = 0; i < frames; i++)
        {
            var lifts = plates.Select(static plate => plate.Lift).ToArray();
            var (sin, cos) = MathF.SinCos(i * 0.03f);
            Place(plates[1], new Vector2(90 * cos, 60 * sin));
            Arrange(plates);
            Assert.Equal(0, plates[0].Lift);
            Assert.All(plates, static plate => Assert.Equal(1, plate.HealthOpacity));
            Assert.All(plates.Zip(lifts), static step => Assert.InRange(MathF.Abs(step.First.Lift - step.Second), 0, 20));
            // Counts a frame as covered when the two bars share more than a quarter of their
            // height, 8.5 of 34. At most 60 of the 600 frames may be so.
            covered += plates[0].LiftedHealth.Intersect(plates[1].LiftedHealth).Height > plates[0].Health.Height / 4 ? 1 : 0;
        }

        Assert.InRange(covered, 0, frames / 10);
    }

    [Fact]
    public void A_name_leaves_what_the_player_reads_at_his_feet_alone()
    {
        var plates = Gather([new(0, -200)]);
        Assert.Equal(1, Settle(plates)[1].Name);
        // The area is taken anew from the plate's present name each frame, so it stays at the
        // height of the name even if the plate moves. Only the name may vanish.
        for (var i = 0; i < 30; i++)
            _layout.Arrange([.. plates], plates[1].LiftedName with { X = -150 }, Frame);

        Assert.Equal((1, 0), (plates[1].HealthOpacity, plates[1].NameOpacity));
    }

    private static Plate[] Gather(Vector2[] others)
    {
        Plate[] plates = [new Plate { IsOwn = true }, .. others.Select(static _ => new Plate())];
        for (var i = 0; i < plates.Length; i++)
        {
            plates[i].NameSize = new Vector2(180, 34);
            Place(plates[i], i == 0 ? default : others[i - 1]);
        }

        return plates;
    }

    /// <summary>
    /// Centres the bar of 220 by 34 on the place: (10, -20) puts its corner at (-100, -37).
    /// </summary>
    private static void Place(Plate plate, Vector2 place) => plate.Health = new Rect(place - new Vector2(110, 17), new Vector2(220, 34));

    private void Arrange(Plate[] plates) => _layout.Arrange([.. plates], default, Frame);

    private (float Lift, float Health, float Name)[] Settle(Plate[] plates)
    {
        // 300 frames are five seconds at 60 frames a second.
        for (var i = 0; i < 300; i++)
            Arrange(plates);

        return [.. plates.Select(static plate => (plate.Lift, plate.HealthOpacity, plate.NameOpacity))];
    }
}
