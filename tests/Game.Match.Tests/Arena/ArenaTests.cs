/*
 * Checks the finished arena scenes: their walls, the biome map that the match reads from the
 * floor, the picture of dry land, the bots' areas and the paths. Most tests call Load, which runs
 * frames until a scene is ready, insists that nothing was logged and returns the current
 * ArenaRoot. The death match test builds a MatchWorld instead, because its ruleset must be in
 * place before the arena loads. Positions are spelled as X and Z of the world in a Vector2.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Interpolation;
using Game.Platform.Objects;
using Game.Testing;

namespace Game.Match.Tests.Arena;

public sealed class ArenaTests : RuntimeTest
{
    public ArenaTests()
        : base(findsMadeFiles: false) => ContentTypes.Include(typeof(Damping).Assembly);

    [Theory]
    [InlineData("Arena")]
    [InlineData("Island")]
    public void Nobody_gets_out(string name)
    {
        var arena = Load(name);
        var hits = new List<RaycastHit>();
        for (var degrees = 0; degrees < 360; degrees += 3)
        {
            // At this height only the walls are left; most props are lower.
            hits.Clear();
            Runtime.Get<PhysicsWorld>().RaycastAll(new Vector3(0, 9.9f, 0), Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(degrees)), hits, 300, LayerMask.Of("Obstacle"));
            // A ray can hit several things, and one of them must lie at the border: at most 0.1
            // inside it and less than 5 outside. This is repeated in 120 directions, three degrees
            // apart.
            Assert.True(hits.Exists(hit => arena.DistanceOutside(hit.Point.ToVector2()) is > -0.1f and < 5), $"{name} is open at {degrees} degrees.");
        }
    }

    [Fact]
    public void The_match_reads_the_floor_as_it_is_drawn()
    {
        var map = Load("Arena").Map;
        // Water carries a number that tells lakes apart, while wood, sand and grass have 0. The
        // last point lies outside the floor and yields the default value.
        Assert.Equal(
            [new(BiomeType.Water, 1), new(BiomeType.Wood, 0), new(BiomeType.Sand, 0), new(BiomeType.GrassDefault, 0), default],
            new[] { map[new(-27, 27)], map[new(0.9f, 18.4f)], map[new(0, 4.5f)], map[new(-20, 10)], map[new(90, 0)] });
        // Just the type is compared, so that the test does not depend on how the bushes are
        // numbered.
        Assert.Equal(BiomeType.BushDefault, map[new(-7.5f, 6.6f)].Type);
    }

    [Theory]
    [InlineData("Arena", -20, 10, true)]
    [InlineData("Arena", -27, 27, false)]
    [InlineData("Arena", 90, 0, true)]
    [InlineData("Island", -20, 0.8f, false)]
    [InlineData("Island", -20, 12, true)]
    [InlineData("Island", 190, 0, false)]
    public void Maps_know_where_an_arena_is_dry(string name, float x, float y, bool isDry)
    {
        var land = Load(name).DryLand;
        // The world's origin lies in the middle of the picture. Position 0 becomes 0.5 and so half
        // the width, and the width serves both axes, which requires a square picture.
        var pixel = (new Vector2(x, y) / ArenaRoot.MapSize + new Vector2(0.5f)) * land.Width;
        Assert.Equal(isDry ? 255 : 0, land.GetPixel((int)pixel.X, (int)pixel.Y).A);
    }

    [Fact]
    public void Every_lake_and_every_bush_has_an_object_of_its_own()
    {
        var arena = Load("Island");
        var features = arena.GetComponentsInChildren<BiomeIdentifier>();
        // Numbers may repeat between biome types, but a pair of type and number must be unique.
        Assert.Equal(features.Length, features.Select(static feature => (feature.BiomeType, feature.Id)).Distinct().Count());
        // Where a bridge crosses the middle of a feature, the map reads wood there, so such
        // features cannot be compared at their own position.
        Assert.All(features.Where(feature => arena.Map[feature.Transform.Position.ToVector2()].Type != BiomeType.Wood), feature =>
            Assert.Equal(new BiomeTuple(feature.BiomeType, feature.Id), arena.Map[feature.Transform.Position.ToVector2()]));

        // A bridge does not divide a river, but a ford does. Players swim in every part of a river.
        Assert.Equal(arena.Map[new(-20, 0.8f)], arena.Map[new(-28, 0.6f)]);
        // The first two places are the same water on both sides of a bridge. The third lies beyond
        // a ford and must have another number.
        Assert.NotEqual(arena.Map[new(-20, 0.8f)], arena.Map[new(-47, 0)]);
        // The index walks a grid of 200 by 200 places, one unit apart: 0 stands for (-100, -100)
        // and 39999 for (99, 99). Water numbered 0 would belong to no feature.
        var waters = Enumerable.Range(0, 200 * 200).Select(static i => new Vector2(i % 200 - 100, i / 200 - 100)).Where(place => arena.Map[place].Type == BiomeType.Water);
        Assert.DoesNotContain(waters, place => arena.Map[place].Id == 0);
        BiomeType[] kinds = [BiomeType.Water, BiomeType.Ice, BiomeType.Lava, BiomeType.HealingPool, BiomeType.BushDefault, BiomeType.BushSavannah, BiomeType.BushJungle, BiomeType.BushSnow];
        // The comparison is exact, so the island must contain each of these kinds, and a feature
        // of a new kind must be added to the list.
        Assert.Equal(kinds.Order(), features.Select(static feature => feature.BiomeType).Distinct().Order());
    }

    [Fact]
    public void Bots_lay_no_traps_on_bridges()
    {
        Load("Island");
        var areas = SceneObjectContainer.GetSceneObjectsWithTag("TrapArea");
        // Without this check, the next one would pass on an empty list if the tag were lost.
        Assert.NotEmpty(areas);
        Assert.All(areas, static area => Assert.True(area.GetComponent<BotAreaPoint>()!.IsPointInside(area.Transform.Position + area.Transform.Forward * 2.6f)));
    }

    [Fact]
    public void Winter_freezes_the_same_island()
    {
        var summer = Load("Island").Map;
        // The first island is unloaded completely before the second loads, so that the winter map
        // cannot be mixed up with leftovers of summer. The summer map stays readable after that.
        Runtime.Scenes.UnloadNow(Runtime.Scenes.Find("Island")!);
        Frames(2);
        Assert.Empty(Runtime.Get<EnvironmentLoadingManager>().LoadedEnvironmentScenes);
        var winter = Load("IslandInWinter").Map;
        var lake = new Vector2(18, 30);
        Assert.Equal((BiomeType.Water, BiomeType.Ice), (summer[lake].Type, winter[lake].Type));
        Assert.Equal((BiomeType.GrassDefault, BiomeType.Snow), (summer[new(-50, 22)].Type, winter[new(-50, 22)].Type));
    }

    /// <summary>Bots would push against these obstacles if their paths led straight on.</summary>
    [Fact]
    public void Paths_through_a_death_match_lead_around_its_obstacles()
    {
        using var world = new MatchWorld(clients: 0);
        var loading = world.Server.Run(static () =>
        {
            // The ruleset is set before the scene loads, so that the arena is prepared for a death
            // match from the start.
            GameCore.Instance!.UpdateRuleset(Runtime.Current.Get<AssetDatabase>().Load<RulesetDataTDM>("DeathmatchRuleset")!);
            return Runtime.Current.Scenes.Load("Arena");
        });
        Patience.Until(() => loading.IsDone, () => world.Frame());

        world.Server.Run(static () =>
        {
            // The ruleset's obstacles are instantiated here to learn where they stand. Each of
            // these places must be missing from the navigation mesh, or a path could lead through
            // it.
            var places = DeathMatchBehaviour.RulesetDataTdm!.MapObstacles!.Instantiate().GetComponentsInChildren<CapsuleCollider>().Select(static obstacle => obstacle.Transform.Position).ToArray();
            Assert.NotEmpty(places);
            Assert.All(places, static place => Assert.False(PhysicsHelper.IsPointInNavMesh(place)));
        });
    }

    /// <summary>One machine runs hundreds of servers, and each of them would keep the vertices of all models in memory.</summary>
    [Fact]
    public void A_program_that_shows_nothing_sculpts_nothing()
    {
        Load("Island");
        Frames(3);
        Assert.False(Directory.Exists(Path.Combine(Runtime.Options.CacheFolder, "models")));
    }

    private ArenaRoot Load(string name)
    {
        var loading = Runtime.Scenes.Load(name);
        // Loading goes on over several frames. They pass with no time, so nothing in the scene has
        // moved or run out when a test begins.
        Patience.Until(() => loading.IsDone, () => Runtime.Frame(0));

        // Any message logged up to this point fails the test, so an arena has to load without
        // warnings.
        Assert.Empty(Logged);
        return ArenaRoot.Current!;
    }
}
