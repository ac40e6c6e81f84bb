/*
 * Plays the Rabbit's special in a simulated match. Each test creates its own SpecialMatch,
 * triggers or steers the animal, advances the world by ticks and then checks where it ended up.
 * The rock and the ground must be in place before the rabbit runs, because both decide whether it
 * may leap.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Simulation;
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

        // The three hops above, 8 ticks apart, use up the row, so a fourth is refused.
        Assert.False(match.Use());
        match.World.Ticks(30);
        Assert.InRange(match.Position.X, 9, 13);
        match.AssertNothingLeft();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_leaps_over_what_it_runs_against_but_not_into_lava(bool hasLava)
    {
        using var match = new SpecialMatch("Rabbit");
        foreach (var side in match.World.Sides)
            side.Run(static () => Rock.Raise(new Vector3(0, 1, 5)));

        match.OnServer(() =>
        {
            var ground = GameCore.Instance!.BiomeManager;
            // The rock is 2 deep around Z 5, so it ends at Z 6, and the lava begins right behind
            // it.
            ground.QuadBiome = new QuadTree<BiomeTuple>(64, 1, box => new BiomeTuple(hasLava && box.Down >= 6 ? BiomeType.Lava : BiomeType.GrassDefault, 1));
            ground.InjectObject(new SceneObject("Lava").AddComponent<Embers>().SceneObject, BiomeType.Lava, 1);
        });

        match.World.Server.Run(() => ((Game.Match.Flow.IMatchRefereeObserver)match.Of<JumpObstaclesController>()).OnMatchStartRunning(true));
        match.World.Ticks(205);
        match.Run(Vector2.UnitY, 80);
        // The comparison binds tighter than the inequality: without lava Z must exceed 7, with
        // lava it must not.
        Assert.True(match.Position.Z > 7 != hasLava, $"{match.Position}");
        match.World.Ticks(40);
        match.AssertNothingLeft();
    }

    private sealed class Embers : Behaviour, ISafeBiome
    {
        public bool IsSafeBiome() => false;
    }
}
