/*
 * Checks the content of the rulesets against the arenas they are played in. The main test loads
 * each arena once, gathers the spawn, landing, drop, box and red zone points of its rulesets, and
 * asks physics, navigation and the arena floor whether a player can stand there and get there.
 * Ends plays whole red zone courses to find where matches close. The helpers turn the various
 * sources of points into plain positions, and a missing source gives an empty list.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Game.Account.Configuration;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Configuration;
using Game.Match.Drops;
using Game.Match.Rulesets;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Testing;

namespace Game.Match.Tests.Rulesets;

/// <summary>The places that a ruleset contains must fit its arena.</summary>
public sealed class RulesetPlacesTests : RuntimeTest
{
    /// <summary>
    /// Used again for every search. FindPath fills it, so its points must be read before the next
    /// call.
    /// </summary>
    private readonly NavigationPath _path = new();

    /// <summary>
    /// Makes the types of the match assembly known before a test loads a ruleset.
    /// </summary>
    public RulesetPlacesTests() => ContentTypes.Include(typeof(RulesetData).Assembly);

    [Fact]
    public void Every_place_is_dry_ground_that_all_players_can_reach()
    {
        var config = new MetagameConfigCollection(LocalMetagameConfigClient.GetLocalGameConfig(), now: 0);
        // Grouped by arena, so that a scene shared by several rulesets is loaded just once.
        foreach (var arena in Runtime.Current.Get<AssetDatabase>().Load<RulesetsData>("RulesetsData")!.Rulesets.GroupBy(static ruleset => ruleset.ArenaSceneName))
        {
            var scene = Load(arena.Key);
            Assert.All(arena, ruleset =>
            {
                var players = Children(ruleset.PlayerSpawnPoints);
                // Free room is asked only where somebody appears: at spawn points and at the
                // landing points of guards.
                Assert.All([.. players, .. Children(ruleset.GuardLandingPoints)], AssertRoom);
                Vector3[] places = [.. players, .. Children(ruleset.GuardLandingPoints), .. Children(ruleset.RedZonePoints), .. Drops(ruleset), .. Boxes(ruleset)];
                // One start is enough: the other spawn points are among the places, so they are
                // shown to be connected with the first as well.
                Assert.All(places, place => AssertReachable(players[0], place));
                Assert.All(Ends(ruleset), AssertDry);

                // Players are told in which modes snow boots do nothing.
                if (config.GameModeConfig.GetGameMode(ruleset.RulesetName, MetagameGameModeConfig.SlotsAny) is { } mode)
                    Assert.Equal(Runtime.Scenes.FindAll<IceController>().Any(), config.ItemConfig.IsAllowedInGameMode("snow_boots", mode));
            });
            // The checks search the runtime's scenes without naming one. Ice left over from this
            // arena would count for the next.
            Runtime.Scenes.UnloadNow(scene);
            Runtime.Frame(0);
        }
    }

    /// <summary>
    /// More than 5 different ends must come out of 40 courses. A ruleset without a red zone has no
    /// ends and would fail.
    /// </summary>
    [Theory]
    [InlineData("SoloRuleset")]
    [InlineData("TrioRuleset")]
    public void Nobody_knows_at_the_start_where_a_match_will_end(string ruleset) =>
        Assert.True(Ends(Runtime.Get<AssetDatabase>().Load<RulesetData>(ruleset)!).Count > 5);

    private static IEnumerable<Vector3> Boxes(RulesetData ruleset) =>
        new[] { ruleset.DestructiblePoints, ruleset.DestructibleGlassBoxPoints }.SelectMany(Children);

    private Scene Load(string arena)
    {
        var loading = Runtime.Scenes.Load(arena);
        // Frames of length 0 let the loading go on without time passing in the scene.
        Patience.Until(() => loading.IsDone, () => Runtime.Frame(0));

        Assert.Empty(Logged);
        return loading.Scene;
    }

    /// <summary>
    /// The sphere reaches from 0.1 to 1.7 above the place (0.9 ± 0.8), so the ground itself is not
    /// taken for an obstacle.
    /// </summary>
    private void AssertRoom(Vector3 place) =>
        Assert.False(Runtime.Get<PhysicsWorld>().CheckSphere(place + new Vector3(0, 0.9f, 0), 0.8f), $"Something stands at {place}.");

    private static void AssertDry(Vector3 place) => Assert.False(ArenaRoot.FloorAt(place.ToVector2()).IsWater(), $"There is water at {place}.");

    private void AssertReachable(Vector3 from, Vector3 place)
    {
        AssertDry(place);
        Assert.True(Runtime.Get<NavigationSystem>().Mesh.FindPath(from, place, _path), $"No way leads to {place}.");
        // A path can be found and still stop short of its target, so its last point is compared
        // too.
        Assert.True(Vector3.Distance(_path[_path.Count - 1], place) < 0.1f, $"The way to {place} ends early.");
    }

    /// <summary>The children's positions; empty if there are no points, as for some kinds in the onboarding match.</summary>
    private static Vector3[] Children(SceneObject? points) =>
        !points.Exists() ? [] : [.. Enumerable.Range(0, points.Transform.ChildCount).Select(child => points.Transform.GetChild(child).Position)];

    /// <summary>The places where the last circles of some matches close.</summary>
    private static HashSet<Vector3> Ends(RulesetData ruleset)
    {
        var ends = new HashSet<Vector3>();
        // The seeds are fixed, not drawn. The condition on EnableRedZone skips the loop
        // altogether, so RedZoneData is not touched where there is no zone.
        for (var seed = 0; seed < 40 && ruleset.EnableRedZone; seed++)
        {
            // A new list for each seed, because Shuffle reorders it in place.
            var (zone, places) = (ruleset.RedZoneData!, Children(ruleset.RedZonePoints).ToList());
            places.Shuffle(seed);
            var course = new RedZoneCourse(zone, zone.InitialCenterPosition, places, zone.ShouldChangePosition);
            for (var tick = 0; !course.HasStopped; tick++)
                course.Step(tick);

            ends.Add(course.Center);
        }

        return ends;
    }

    /// <summary>
    /// Drops are not read from the children, but asked of the controller on an instance of the
    /// points. Without points the list is empty.
    /// </summary>
    private static List<Vector3> Drops(RulesetData ruleset) =>
        ruleset.DroppablePoints.Exists() ? ruleset.DroppablePoints.Instantiate().GetComponent<InitialWeaponDropsController>()!.GetAllDroppablePositions() : [];
}
