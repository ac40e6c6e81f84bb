/*
 * Tests the helpers that pick places and targets, and the path finding of single characters, in a
 * world that has a server but no clients. The constructor enters the server's runtime scope and
 * holds it for the whole test, so that Runtime.Current and the static helpers work on that world.
 * A test that needs ground lays it with UseGround, puts boxes and players into the scene and then
 * questions the helpers. xUnit creates a new instance for each test case, so no ground, object or
 * random draw carries over.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Tests.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Tests.Movement;

public sealed class GroundTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);
    private readonly Runtime.Scope _scope;
    /// <summary>
    /// The fixed seed repeats the same draws in each run, so the statistical bounds below cannot
    /// fail by chance.
    /// </summary>
    private readonly RandomSource _random = new(3);

    public GroundTests() => _scope = _world.Server.Runtime.Enter();

    public void Dispose()
    {
        // The scope belongs to the world's runtime, so it is left before the world is disposed.
        _scope.Dispose();
        _world.Dispose();
    }

    [Fact]
    public void Random_places_spread_evenly_over_the_present_arena()
    {
        UseGround(static ground =>
        {
            ground.AddGround(Vector2.Zero, new Vector2(1, 1));
            ground.AddGround(new Vector2(5, 0), new Vector2(8, 1));
            // The zone takes x 7 to 8 out of the second piece. This leaves areas of 1 and 2, so
            // two thirds of the draws, about 2000 of 3000, should have x above 1. A choice by
            // piece instead of by area would give about 1500.
            ground.AddZone([new Vector2(7, 0), new Vector2(8, 0), new Vector2(8, 1), new Vector2(7, 1)], area: 1);
        });
        var drawn = Enumerable.Range(0, 3000).Select(_ => PhysicsHelper.GetRandomPointInPlane(_random)).ToArray();
        Assert.All(drawn, static point => Assert.True(point is { X: <= 1 or >= 5 and <= 7, Z: >= 0 and <= 1 }));
        Assert.InRange(drawn.Count(static point => point.X > 1), 1900, 2100);

        // The new mesh replaces the old one, so a draw from ground remembered from before would
        // fail here. With no ground at all, the result is the zero vector.
        UseGround(static ground => ground.AddGround(new Vector2(100), new Vector2(101)));
        Assert.True(PhysicsHelper.GetRandomPointInPlane(_random).X >= 100);
        UseGround(static _ => { });
        Assert.Equal(Vector3.Zero, PhysicsHelper.GetRandomPointInPlane(_random));
    }

    [Fact]
    public void Places_near_a_point_are_free_and_in_view()
    {
        UseGround(static ground => ground.AddGround(Vector2.Zero, new Vector2(10)));
        var far = new Vector3(50, 0, 50);
        // No ground lies within 5 of this point, so the point itself comes back.
        Assert.Equal(far, PhysicsHelper.GetRandomPointInPlane(far, 5, _random));

        // The wall covers x -5 to 15, more than the width of the ground, so there is no view past
        // its ends. The mesh was built without it and runs on beneath it, which leaves it to the
        // mask to rule places out.
        Box(new Vector3(5, 0, 3), new Vector3(20, 4, 0.2f), "Obstacle");
        var mask = GameplayHelper.ObstacleMask;
        var start = new Vector3(5, 0, 1.5f);
        // A radius of 4 around z 1.5 reaches to z 5.5, so places behind the wall would turn up if
        // the view were not checked.
        Assert.All(Enumerable.Range(0, 50).Select(_ => PhysicsHelper.GetRandomPointInPlane(start, 4, _random, mask)), static point => Assert.True(point.Z < 3));
        // Half the wall's thickness, 0.1, and the free radius, 0.5, keep a place 0.6 from the
        // wall's middle; 0.01 is left for rounding.
        Assert.All(
            Enumerable.Range(0, 50).Select(_ => PhysicsHelper.GetRandomPointInPlane(new Vector3(5, 0, 5), 5, mask, 0.5f, _random)),
            static point => Assert.True(MathF.Abs(point.Z - 3) > 0.59f));
        // A circle of radius 3 fits into the ground of 10 by 10 when its centre is between 3 and
        // 7. The test allows 0.3 more, and also the zero vector.
        Assert.All(
            Enumerable.Range(0, 20).Select(_ => PhysicsHelper.GetRandomPointWithRadiusInNavMesh(3, _random)),
            static point => Assert.True(point == Vector3.Zero || point is { X: > 2.7f and < 7.3f, Z: > 2.7f and < 7.3f }));
    }

    [Fact]
    public void A_character_follows_its_path_around_corners_to_the_end()
    {
        // The wall covers z -5 to 5 and leaves a gap from z 5 to 10. It must exist before the
        // ground is built, because AddColliders reads the physics world at that moment.
        Box(new Vector3(5, 0, 0), new Vector3(1, 4, 10), "Obstacle");
        UseGround(static ground =>
        {
            ground.AddGround(new Vector2(0, 0), new Vector2(10));
            ground.AddColliders(Runtime.Current.Get<PhysicsWorld>());
        });
        var walker = new SceneObject("Walker").AddComponent<PathFindingController>();
        walker.Transform.Position = new Vector3(1, 0, 1);
        Assert.False(walker.HasPath);

        var target = new Vector3(9, 0, 1);
        walker.SetTarget(target);
        Assert.False(walker.IsSameTarget(walker.Transform.Position));
        var steps = 0;
        // The limit of 400 ends the loop if the walker never arrives; the range check after it
        // then fails.
        for (; walker.HasPath && steps < 400; steps++)
        {
            var direction = walker.GetMoveDirection();
            Assert.Equal(1, direction.Length(), 3);
            // The direction is a Vector2 on the ground, so its Y becomes the world's Z.
            walker.Transform.Position += new Vector3(direction.X, 0, direction.Y) * 0.1f;
            Assert.True(PhysicsHelper.GetRandomPointInNavMesh(walker.Transform.Position, out _, maxDistance: 0.3f));
        }

        // The way around the wall's end is at least 11.6 long, or 116 steps of 0.1. Straight
        // through the wall it would be 8, or 80 steps, which the lower bound rejects.
        Assert.InRange(steps, 100, 200);
        Assert.InRange(walker.DistanceToTarget(), 0, 0.4f);

        // Obstacles and leaps push characters off the navigation mesh, and some fly.
        walker.SetTarget(new Vector3(1, 0, 9));
        // The places are 4 and 0.3 outside the ground, and 3 above it. The target at x 1 lies in
        // direction +X from all three.
        foreach (var place in (Vector3[])[new(-4, 0, 9), new(-0.3f, 0, 9), new(0.2f, 3, 9)])
        {
            walker.Transform.Position = place;
            Assert.True(walker.HasPath && walker.CheckHasPath(target));
            Assert.Equal(Vector2.UnitX, walker.GetMoveDirection());
        }

        // A bot that is pushed away from the target returns.
        walker.Transform.Position = new Vector3(1, 0, 9);
        // Arrival ends the path but keeps the target: one unit further on there is a path again,
        // without another SetTarget.
        Assert.False(walker.HasPath);
        walker.Transform.Position = new Vector3(2, 0, 9);
        Assert.True(walker.HasPath);
        Assert.Equal(-Vector2.UnitX, walker.GetMoveDirection());
    }

    /// <summary>
    /// The target is set anew before each query and no tick runs in between, so a direction has to
    /// be ready at once. The chaser never moves, so it stays +X.
    /// </summary>
    [Fact]
    public void A_chaser_runs_although_its_path_is_new_each_time()
    {
        UseGround(static ground => ground.AddGround(Vector2.Zero, new Vector2(10)));
        var chaser = new SceneObject("Chaser").AddComponent<PathFindingController>();
        chaser.Transform.Position = new Vector3(1, 0, 5);
        for (var i = 0; i < 3; i++)
        {
            chaser.SetTargetObject(new Vector3(9, 0, 5));
            Assert.Equal(Vector2.UnitX, chaser.GetMoveDirection());
        }
    }

    /// <summary>
    /// A new target 0.5 away counts as the same place and leaves TargetPosition at x 9; one 0.7
    /// away replaces it, giving 9.7.
    /// </summary>
    [Theory]
    [InlineData(0.5f, false)]
    [InlineData(0.7f, true)]
    public void A_target_moves_only_when_it_is_another_place(float distance, bool moves)
    {
        var walker = new SceneObject("Walker").AddComponent<PathFindingController>();
        walker.SetTarget(new Vector3(9, 0, 9));
        walker.SetTarget(new Vector3(9 + distance, 0, 9));
        Assert.Equal(moves, walker.TargetPosition.X > 9);
    }

    [Fact]
    public void A_path_is_safe_when_all_of_it_is()
    {
        UseGround(static ground => ground.AddGround(Vector2.Zero, new Vector2(10)));
        var lava = new SceneObject("Lava");
        lava.AddComponent<Hot>();
        var biomes = GameCore.Instance!.BiomeManager;
        // Boxes that lie wholly between x 4 and 6 are lava, the others get the default. The way
        // from x 2 to x 8 has to cross this strip, while the way along x 2 stays clear of it.
        biomes.QuadBiome = new QuadTree<BiomeTuple>(64, 1, static box => box is { Left: >= 4, Right: <= 6 } ? new BiomeTuple(BiomeType.Lava, 1) : default);
        biomes.InjectObject(lava, BiomeType.Lava, 1);
        var walker = new SceneObject("Walker").AddComponent<PathFindingController>();
        walker.Transform.Position = new Vector3(2, 0, 5);
        Assert.True(walker.HasSafePath(new Vector3(2, 0, 9)));
        Assert.False(walker.HasSafePath(new Vector3(8, 0, 5)));
        // The same target is reachable, so HasSafePath refused it for the lava and not for want of
        // a path.
        Assert.True(walker.CheckHasPath(new Vector3(8, 0, 5)));
    }

    /// <summary>
    /// Seen from the origin along +Z, covered and distant are at 0 degrees, hidden at 11.3, partly
    /// at 21.8 and wide at 45. The box stands before covered, distant is out of range and hidden is
    /// invisible, which leaves partly as the closest. A limit of 20 degrees excludes partly too.
    /// </summary>
    [Fact]
    public void The_closest_to_the_aim_counts_unless_hidden_or_covered()
    {
        var player = Player(Vector3.Zero);
        var covered = Player(new Vector3(0, 0, 5));
        Box(new Vector3(0, 0, 3), new Vector3(0.5f, 4, 0.5f), "Obstacle");
        var hidden = Player(new Vector3(1, 0, 5));
        hidden.GetComponent<Seen>()!.Status = VisibilityStatus.Invisible;
        var partly = Player(new Vector3(2, 0, 5));
        partly.GetComponent<Seen>()!.Status = VisibilityStatus.PartiallyVisible;
        var wide = Player(new Vector3(5, 0, 5));
        var distant = Player(new Vector3(0, 0, 50));
        Collider[] targets = [player, wide, partly, hidden, covered, distant];

        Assert.Equal(partly.SceneObject, GameplayHelper.GetClosestVisiblePlayerByAngle(player.SceneObject, Vector2.UnitY, 10, targets, 60));
        Assert.Null(GameplayHelper.GetClosestVisiblePlayerByAngle(player.SceneObject, Vector2.UnitY, 10, targets, 20));

        var viewer = player.GetComponent<Seen>()!;
        // Five are the six players less the distant one; the viewer counts, and so do hidden and
        // covered ones.
        Assert.Equal(5, GameplayHelper.GetObjectsInRange(viewer, 10).Count);
        Assert.DoesNotContain(hidden.SceneObject, GameplayHelper.GetVisibleObjectsInRange(viewer, 10));
        // Hidden is 1 away from partly, covered 2 and wide 3. The nearest comes first, and
        // visibility plays no part.
        Assert.Equal([partly, hidden], PhysicsHelper.GetClosestColliders(partly.Transform.Position, GameplayHelper.PlayerMask, 1));
    }

    /// <summary>
    /// A cone of 90 degrees reaches 45 to either side, so 44 is inside and 46 outside; 6 is beyond
    /// its length of 5. The runner is behind the player at the noted tick and in front one tick
    /// later, so the count depends on the tick asked for, not on where the runner is now.
    /// </summary>
    [Fact]
    public void A_cone_meets_who_was_in_it_at_the_tick()
    {
        var player = Player(Vector3.Zero);
        var inside = Player(Turned(44));
        var outside = Player(Turned(46));
        var beyond = Player(new Vector3(0, 0, 6));
        var runner = Player(new Vector3(0, 0, -4));
        var past = runner.AddComponent<TimeMachineTransformController>();
        _world.Ticks(2);
        var tick = _world.Server.Tick;
        runner.Transform.Position = new Vector3(0, 0, 4);
        _world.Ticks(1);

        var results = new Collider[20];
        Assert.Equal(1, GameplayHelper.PlayersInAngle(player.SceneObject, Vector2.UnitY, 5, 90, tick, GameplayHelper.PlayerMask, results));
        Assert.Equal(inside, results[0]);
        Assert.Equal(2, GameplayHelper.PlayersInAngle(player.SceneObject, Vector2.UnitY, 5, 90, tick + 1, GameplayHelper.PlayerMask, results));
        // Those who were not hit still exist, so it was their place that spared them.
        Assert.True(past.AutomaticallySave && outside.Exists() && beyond.Exists());

        // Zero degrees is +Z, the direction of aim, and the distance is 4: 44 degrees gives about
        // (2.78, 0, 2.88).
        static Vector3 Turned(float degrees)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
            return new Vector3(sin, 0, cos) * 4;
        }
    }

    /// <summary>
    /// Builds a whole new mesh and puts it in place of the current one, so ground from an earlier
    /// call is gone. An empty callback gives a mesh without ground.
    /// </summary>
    private static void UseGround(Action<NavigationMeshBuilder> lay)
    {
        var builder = new NavigationMeshBuilder { AgentRadius = 0.4f };
        lay(builder);
        Runtime.Current.Get<NavigationSystem>().Mesh = builder.Build();
    }

    private static void Box(Vector3 position, Vector3 size, string layer)
    {
        var box = new SceneObject("Box") { Layer = Runtime.Current.Get<LayerNames>().Find(layer) };
        box.Transform.Position = position;
        box.AddComponent<BoxCollider>().Size = size;
    }

    /// <summary>
    /// Returns the collider because the helpers take and return colliders; tests reach the other
    /// components through it.
    /// </summary>
    private static SphereCollider Player(Vector3 position)
    {
        var player = new SceneObject("Player") { Layer = Runtime.Current.Get<LayerNames>().Find("Player") };
        player.Transform.Position = position;
        player.AddComponent<Engine.Network.NetworkIdentity>();
        player.AddComponent<Seen>();
        return player.AddComponent<SphereCollider>();
    }
}
