using System.Numerics;
using Game.Match.Specials;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class RabbitTests
{
    [Fact]
    public void It_hops_three_times_in_a_row()
    {
        using var match = new SpecialMatch("Rabbit");
        for (var hop = 0; hop < 3; hop++)
        {
            Assert.True(match.Use());
            match.World.Ticks(8);
        }

        Assert.False(match.Use());
        match.World.Ticks(30);
        Assert.InRange(match.Position.X, 9, 13);
        match.AssertNothingLeft();
    }

    [Fact]
    public void It_leaps_over_what_it_runs_against()
    {
        using var match = new SpecialMatch("Rabbit");
        foreach (var side in match.World.Sides)
            side.Run(static () => Rock.Raise(new Vector3(0, 1, 5)));

        match.World.Server.Run(() => ((Game.Match.Flow.IMatchRefereeObserver)match.Of<JumpObstaclesController>()).OnMatchStartRunning(true));
        match.World.Ticks(205);
        match.Run(Vector2.UnitY, 80);
        Assert.True(match.Position.Z > 7, $"{match.Position}");
        match.World.Ticks(40);
        match.AssertNothingLeft();
    }
}
