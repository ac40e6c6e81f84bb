/*
 * Checks which things a player sees shining through a roof, in a match with a dedicated server and
 * one client. The server lays things in one place and moves the player, while the client's
 * renderers are inspected, since hiding is decided for each viewer. The single test goes through
 * an order in which each state builds on the last: no house, a house around the things, a thing
 * moved out, the player inside, the player outside again. Lay and Spawn create the things, and
 * ShinesThrough reads the result from the materials.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;

namespace Game.Match.Tests.Arena;

/// <summary>Things in a house stay hidden until the player enters it.</summary>
public sealed class RoofTests
{
    private static readonly int XRayColor = ShaderProperty.ToId("_XRayColor");

    [Fact]
    public void Nothing_in_a_house_shines_through_its_roof()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var server = match.ServerSide;
        var own = server.Run(() => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!);
        // The player stays where he is at first; the things and later the house are 9 units to the
        // west of him.
        var (outside, inside) = (own.Transform.Position, own.Transform.Position - new Vector3(9, 0, 0));

        var bow = server.Run(() => Lay(inside));
        var barrel = server.Run(() => Spawn(GameCore.Instance!.SceneObjectFactory.Instantiate<BarrelController>(inside, Quaternion.Identity)));
        var nest = server.Run(() =>
        {
            // The nest belongs to ann herself, so even her own things must be hidden from her by
            // the roof.
            var nest = GameCore.Instance!.SceneObjectFactory.Instantiate<EggLandmineController>(inside, Quaternion.Identity);
            nest.Setup(60, ann.Own!.NetId, 0, 0);
            return Spawn(nest);
        });
        match.Wait(0.5);
        Assert.Equal([true, true, true], Shining(bow, barrel, nest));
        Assert.True(IsUseful());

        // A house may appear after the things in it.
        foreach (var side in new[] { server, ann.Side })
            side.Run(() => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("Building.Cottage")!.Instantiate(inside, Quaternion.Identity));

        match.Wait(0.5);
        // This bow is laid when the house already stands, unlike the other three things, so both
        // orders of appearance are covered.
        var thrown = server.Run(() =>
        {
            var thrown = Lay(inside);
            thrown.OnPlayerDiedDrop(inside, outside);
            return thrown;
        });
        match.Wait(0.5);
        Assert.Equal([false, false, false, false], Shining(bow, barrel, nest, thrown));
        Assert.True(bow.IsInsideBuilding);
        Assert.False(IsUseful());

        // A thing behind the wall is not in the house. A player who enters sees the things that are left there.
        server.Run(() => thrown.MoveDrop(inside + new Vector3(0, 0, 3.2f)));
        match.Wait(0.5);
        Assert.Equal([false, true], Shining(bow, thrown));

        Enter(inside);
        Assert.Equal([true, true, true], Shining(bow, barrel, nest));

        // Leaving must undo what entering did; a thing once seen does not stay visible.
        Enter(outside);
        Assert.Equal([false, false, false], Shining(bow, barrel, nest));

        bool IsUseful() => ann.Side.Run(() => GameNetworkHelper.GetObjectFromNetIdValue(bow.NetId)!.GetComponent<DroppableRendererController>()!.Renderer!.IsUseful);

        // Only the server moves the player. The half second lets the client receive the new place
        // and update its renderers.
        void Enter(Vector3 place)
        {
            server.Run(() => own.GetComponent<MovementController>()!.SyncWarp(place));
            match.Wait(0.5);
        }

        // Things are passed as server objects and looked up by NetId among ann's copies. ToArray
        // runs the query while her side is still the current one; a lazy result would be evaluated
        // after Run has returned.
        IEnumerable<bool> Shining(params GameNetworkBehaviour[] things) =>
            ann.Side.Run(() => things.Select(static thing => ShinesThrough(GameNetworkHelper.GetObjectFromNetIdValue(thing.NetId)!)).ToArray());
    }

    private static DroppableController Lay(Vector3 place)
    {
        var made = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(place, Quaternion.Identity);
        made.SetSkillProfile(Runtime.Current.Get<AssetDatabase>().Load<SkillObject>("Bow")!.GetSkillProfile(SkillRarity.Epic)!, DropOrigin.Death, 0);
        return Spawn(made);
    }

    private static T Spawn<T>(T made) where T : Component
    {
        ServerSpawnController.SpawnObject(made.SceneObject);
        return made;
    }

    /// <summary>
    /// Two conditions must meet on one visible renderer: its property block sets an X-ray colour
    /// with W above 0, and one of its materials really draws a pass with the light mode "Always".
    /// The colour alone would show nothing without such a pass.
    /// </summary>
    private static bool ShinesThrough(SceneObject thing)
    {
        var look = new MaterialPropertyBlock();
        return thing.GetComponentsInChildren<MeshRenderer>(includeInactive: false).Any(renderer =>
        {
            renderer.GetPropertyBlock(look);
            return look.TryGetVector(XRayColor, out var color) && color.W > 0
                && renderer.Materials.Any(static material => material.Shader.Passes.Any(pass => pass.LightMode == "Always" && material.Draws(pass)));
        });
    }
}
