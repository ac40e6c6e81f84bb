using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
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
        {
            side.Run(() =>
            {
                var rock = new SceneObject("Rock") { Layer = 13 };
                rock.Transform.Position = new Vector3(0, 1, 5);
                rock.AddComponent<BoxCollider>().Size = new Vector3(6, 2, 2);
                var ground = new NavigationMeshBuilder();
                ground.AddGround(new Vector2(-20, -20), new Vector2(20, 20));
                ground.AddColliders(Runtime.Current.Get<PhysicsWorld>(), LayerMask.Of("Obstacle"));
                Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
            });
        }

        match.World.Server.Run(() => ((Game.Match.Flow.IMatchRefereeObserver)match.Of<JumpObstaclesController>()).OnMatchStartRunning(true));
        match.World.Ticks(205);
        match.Run(Vector2.UnitY, 80);
        Assert.True(match.Position.Z > 7, $"{match.Position}");
        match.World.Ticks(40);
        match.AssertNothingLeft();
    }
}
