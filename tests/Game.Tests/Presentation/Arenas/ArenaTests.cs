/*
 * Loads the arena and checks that it can be played: starts are free and connected, weapons are
 * reachable, the walls are closed and the map matches the expected floor. The constructor does the
 * loading anew for each test, so physics, navigation mesh and Arena.Current are ready when a test
 * begins. A log entry during the loading already fails the test.
 */
using System.Numerics;
using Engine;
using Engine.Navigation;
using Engine.Physics;
using Game.Foundation;
using Game.Match.World;
using Game.Presentation.Arenas;

namespace Game.Tests.Presentation.Arenas;

public sealed class ArenaTests : RuntimeTest
{
    public ArenaTests()
    {
        ContentTypes.Include(typeof(Damping).Assembly);
        var loading = Runtime.Scenes.Load("Arena");
        // Frames of zero seconds let the loading proceed without moving the game's time on.
        while (!loading.IsDone)
            Runtime.Frame(0);

        Assert.Empty(Logged);
    }

    [Fact]
    public void Whoever_starts_somewhere_can_reach_everyone_else()
    {
        var mesh = Runtime.Get<NavigationSystem>().Mesh;
        var places = Runtime.Scenes.Objects().Where(static found => found.Tag == "SpawnPoint").Select(static found => found.Transform.Position).ToArray();
        Assert.True(places.Length >= 10);
        var path = new NavigationPath();
        foreach (var place in places)
        {
            // The sphere's lowest point is 0.5 - 0.45 = 0.05 above the place, so the floor itself
            // does not count as an obstacle.
            Assert.False(Runtime.Get<PhysicsWorld>().CheckSphere(place + new Vector3(0, 0.5f, 0), 0.45f), $"Something stands at {place}.");
            Assert.False(Arena.FloorAt(place.ToVector2()).IsWater(), $"There is water at {place}.");
            // Ways from the first place are enough, since the others are joined through it.
            Assert.True(mesh.FindPath(places[0], place, path), $"No way leads to {place}.");
            // A path that was found may still stop short, so its last point is checked too.
            Assert.True(Vector3.Distance(path[path.Count - 1], place) < 0.1f, $"The way to {place} ends early.");
        }
    }

    [Fact]
    public void Weapons_lie_where_players_can_go()
    {
        var points = AssetDatabase.Current.Load<SceneObject>("DroppablePoints")!.Instantiate().GetComponent<InitialWeaponDropsController>()!;
        Assert.All(points.GetAllDroppablePositions(), place => Assert.True(Runtime.Get<NavigationSystem>().Mesh.FindNearest(place, 2, out _), $"Nobody gets to {place}."));
    }

    [Fact]
    public void Nobody_gets_out()
    {
        LayerNames.Current.TryFind("Obstacle", out var obstacles);
        for (var degrees = 0; degrees < 360; degrees += 3)
        {
            // Above all props, which end at different heights, only the walls are left.
            var direction = Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(degrees));
            // Shifting 1 by the layer's number gives a mask of that layer alone, so the ray
            // ignores everything else on its 80 units.
            Assert.True(Runtime.Get<PhysicsWorld>().Raycast(new Vector3(0, 9.5f, 0), direction, out var hit, 80, 1 << obstacles), $"The arena is open at {degrees} degrees.");
            Assert.InRange(Arena.Current!.DistanceOutside(hit.Point.ToVector2()), -0.1f, 5);
        }
    }

    /// <summary>
    /// The last point lies where there is no floor, which must read as None.
    /// </summary>
    [Theory]
    [InlineData(-27, 27, BiomeType.Water, 1)]
    [InlineData(0.9f, 18.4f, BiomeType.Wood, 0)]
    [InlineData(0, 4.5f, BiomeType.Sand, 0)]
    [InlineData(-7.5f, 6.6f, BiomeType.BushDefault, 0)]
    [InlineData(-20, 10, BiomeType.GrassDefault, 0)]
    [InlineData(90, 0, BiomeType.None, 0)]
    public void The_match_reads_the_floor_as_it_is_drawn(float x, float y, BiomeType type, byte feature) =>
        Assert.Equal(new BiomeTuple(type, feature), Arena.Current!.Map[new Vector2(x, y)]);
}
