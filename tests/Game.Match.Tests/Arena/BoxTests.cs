/*
 * Plays short scenes with crates, barrels and a house in a match that OpenMatch starts, and checks
 * the outcome on the objects of the server side. A test changes the world inside ServerSide.Run,
 * lets the match go on with Wait and then asserts; effects that need simulation time would not
 * show without the wait. Each test opens a match of its own and disposes of it at the end. The
 * bush test keeps its steps in local functions, which put up crates and tell whether one is shown
 * or stops an aim.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Match.Weapons;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Match.Tests.Arena;

public sealed class BoxTests
{
    [Fact]
    public void A_player_puts_a_crate_before_him_and_shots_break_it()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        // A deconstructed variable cannot be declared with using, so a second variable holds the
        // match and disposes of it when the test ends, even after a failed assertion.
        using var _ = match;
        var own = ann.Own!;
        match.ServerSide.Run(() =>
        {
            var crate = GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.DestructibleBox).GetSkillProfile(SkillRarity.None)!;
            own.GetComponent<GameInventoryController>()!.AddSkillInSlot(InventorySlotType.FirstConsumable, crate);
        });
        match.Wait(0.2);
        // The crates that stand already are remembered, so that Single below can pick out the one
        // the player puts down.
        var before = match.ServerSide.Runtime.Scenes.FindAll<DestructibleBoxController>().ToHashSet();
        ann.Do(static input => input.UseConsumableInput(InventorySlotType.FirstConsumable, new Vector2(0, 1)));
        match.Wait(0.5);

        var box = Assert.Single(match.ServerSide.Runtime.Scenes.FindAll<DestructibleBoxController>(), box => !before.Contains(box));
        Assert.Equal(3, Vector3.Distance(own.Transform.Position, box.Transform.Position), 0.3f);
        Assert.Equal(own.NetId, box.OwnerNetworkId);
        // Putting the crate down uses it up, so the slot must be empty again.
        Assert.Null(own.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.FirstConsumable));

        // The blow of 5000 must set IsDestroy within the call itself, while the object may stay a
        // little longer and has to be gone 1.5 seconds later.
        match.ServerSide.Run(() => box.GetComponent<HealthController>()!.TakeDamage(5000, null, ChangeHealthOrigin.DamageBow, false, false));
        Assert.True(box.IsDestroy);
        match.Wait(1.5);
        Assert.False(box.Exists());
    }

    [Fact]
    public void Blind_players_see_only_near_crates_and_a_ring_shows_how_far_one_is_taken_up()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        // The crate stands 8 units from the player: near enough to be drawn for seeing eyes, too
        // far for blind ones.
        var box = match.ServerSide.Run(() =>
        {
            var box = GameCore.Instance!.SceneObjectFactory.Instantiate<DestructibleBoxController>(ann.Own!.Transform.Position + new Vector3(8, 0, 0), Quaternion.Identity);
            ServerSpawnController.SpawnObject(box.SceneObject);
            return box;
        });
        match.Wait(0.3);
        var shown = box.GetComponent<BreakableBoxRendererController>()!;
        var wood = shown.Renderer!.GetComponentInChildren<MeshRenderer>()!;
        Assert.True(wood.Enabled);

        match.ServerSide.Run(() => ann.Own!.GetComponent<VisibilityController>()!.ApplyBlindness(3, EffectType.Blind));
        match.Wait(1);
        Assert.False(wood.Enabled);

        // No wait stands between these calls and their checks: the ring must hang below the
        // crate's renderer as soon as the pickup starts, and be gone as soon as it stops.
        match.ServerSide.Run(() => shown.OnStartPickup(fullConsumables: false, 0.5f));
        Assert.NotNull(shown.Renderer.GetComponentInChildren<DroppableCircleCollectRenderer>());
        match.ServerSide.Run(shown.OnStopPickup);
        Assert.Null(shown.Renderer.GetComponentInChildren<DroppableCircleCollectRenderer>());
    }

    [Fact]
    public void A_crate_in_a_bush_is_seen_from_beside_it_and_for_a_moment_when_it_is_hit()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        // PlantBush makes bush of the ground from x = 0 eastwards, so the crates at x = 4 are
        // hidden in it while the player at x = -4 stands on open grass, 8 units away.
        var (bush, edge) = (new Vector3(4, 0, 0), new Vector3(-4, 0, 0));
        match.ServerSide.Run(PlantBush);
        match.ServerSide.Run(() => ann.Own!.Transform.Position = edge);
        var (box, own) = (PutUp(bush, owner: null), PutUp(bush + new Vector3(0, 0, 4), ann.Own!.SceneObject));
        // The first look comes almost at once and the second after a second, so a crate that
        // flashes up on spawning fails as well as one that appears later. The player's own crate
        // has to be visible both times.
        match.Wait(0.02);
        Assert.Equal((false, true), (IsSeen(), IsShown(own)));
        match.Wait(1);
        Assert.Equal((false, true), (IsSeen(), IsShown(own)));

        // MakeMate is an argument, so it runs first: the bot is in the player's team before its
        // crate is set up and spawned.
        var mates = PutUp(bush + new Vector3(0, 0, 8), MakeMate());
        match.Wait(1);
        Assert.True(IsShown(mates));

        // A single point of damage without an attacker is enough to reveal the crate. It is seen,
        // and stops aims, 0.4 seconds after the hit, and is hidden again 2 seconds after that.
        match.ServerSide.Run(() => box.GetComponent<HealthController>()!.TakeDamage(1, null, ChangeHealthOrigin.DamageBow, false, false));
        match.Wait(0.4);
        Assert.Equal((true, true), (IsSeen(), StopsAims()));
        match.Wait(2);
        Assert.Equal((false, false), (IsSeen(), StopsAims()));

        // At 0.9 units from the crate the player sees it without any hit.
        match.ServerSide.Run(() => ann.Own!.Transform.Position = bush + new Vector3(0.9f, 0, 0));
        match.Wait(0.6);
        Assert.True(IsSeen());

        bool IsSeen() => IsShown(box);

        // The wide aim begins at the player's own crate, which does not stop it.
        bool StopsAims() => match.ServerSide.Run(() =>
        {
            // Two aims must agree on whether the ownerless crate at (4, 0, 0) is in the way. The
            // thin ray flies east from (-4, 0.5, 0) and would meet it after some 8 of its 20
            // units. The sphere starts at (4, 0.5, 3.2), beside the own crate at z = 4, and would
            // meet it on its way to z = -1.8.
            var obstacles = Runtime.Current.Get<VisibleObstacles>();
            var isStopped = obstacles.Raycast(edge + Vector3.UnitY / 2, Vector3.UnitX, out var hit, 20, GameplayHelper.ObstaclesProjectileHitMask);
            Assert.Equal(isStopped, obstacles.SphereCast(own.Transform.Position + new Vector3(0, 0.5f, -0.8f), 0.4f, -Vector3.UnitZ, out hit, 5, GameplayHelper.ObstaclesProjectileHitMask));
            return isStopped;
        });

        SceneObject MakeMate() => match.ServerSide.Run(() =>
        {
            var (mate, teams) = (match.Referee.PlayersCollection.BotsInGame[0], match.Referee.TeamManager);
            teams.AddPlayerInTeam(teams.GetTeamId(ann.Own!.NetId), mate.GetComponent<PlayerController>()!.NetId);
            return mate;
        });

        static bool IsShown(DestructibleBoxController crate) => crate.GetComponent<BreakableBoxRendererController>()!.Renderer!.GetComponentInChildren<MeshRenderer>()!.Enabled;

        DestructibleBoxController PutUp(Vector3 place, SceneObject? owner) => match.ServerSide.Run(() =>
        {
            var crate = GameCore.Instance!.SceneObjectFactory.Instantiate<DestructibleBoxController>(place, Quaternion.Identity);
            // Setup comes before the spawn, so the crate enters the match with its owner already
            // known; null makes it nobody's.
            crate.Setup(Vector3.UnitZ, owner);
            ServerSpawnController.SpawnObject(crate.SceneObject);
            return crate;
        });
    }

    /// <summary>Turns everything east of the middle into one bush.</summary>
    private static void PlantBush()
    {
        var (biomes, ground) = (GameCore.Instance!.BiomeManager, new BiomeTuple(BiomeType.BushDefault, 200));
        // The bush object is injected under the same type and id that the tree below returns for
        // its eastern quads. The two must match for a place in the tree to lead to this object.
        biomes.InjectObject(Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("Feature.Bush")!.Instantiate(), ground.Type, ground.Id);
        biomes.QuadBiome = new QuadTree<BiomeTuple>(64, 1, box => box.Left >= 0 ? ground : new BiomeTuple(BiomeType.GrassDefault, 0));
    }

    /// <summary>Beginners meet them in the two matches after the introduction.</summary>
    [Theory]
    [InlineData("solo", null)]
    [InlineData("tutorial_bot_1", nameof(MatchType.TutorialMatch))]
    [InlineData("tutorial_bot_2", nameof(MatchType.TutorialMatch))]
    public void Barrels_stand_in_the_arena_from_the_beginning(string mode, string? type)
    {
        // A null type is handed on as null, and only a given name is parsed into a MatchType.
        var (match, _) = OpenMatch.Hosted("ann", mode, type: type == null ? null : Enum.Parse<MatchType>(type));
        using var end = match;
        // Positions are counted without duplicates, so two barrels on one spot count once and make
        // the test fail. There is no wait before it, since the barrels have to stand when the
        // match opens.
        var places = match.ServerSide.Runtime.Scenes.FindAll<BarrelController>().Select(static barrel => barrel.Transform.Position).Distinct();
        Assert.Equal(match.ServerSide.Core.CurrentRuleset.BarrelData!.BarrelSpawnCount, places.Count());
    }

    [Fact]
    public void Whoever_is_in_a_house_knows_it_until_the_player_himself_comes_in()
    {
        var (match, ann) = OpenMatch.Hosted("ann");
        using var _ = match;
        var guest = match.Referee.PlayersCollection.BotsInGame[0];
        var witness = match.ServerSide.Run(() =>
        {
            Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("Building.Cottage")!.Instantiate(new Vector3(200, 0, 200), Quaternion.Identity);
            guest.Transform.Position = new Vector3(200, 0, 200);
            return guest.AddComponent<Witness>();
        });
        match.Wait(0.3);
        Assert.True(witness.IsInside);

        // The guest stays where he is. Only the player's arrival, one unit beside him, may bring
        // the exit call that turns the witness back.
        match.ServerSide.Run(() => ann.Own!.Transform.Position = new Vector3(201, 0, 200));
        match.Wait(0.3);
        Assert.False(witness.IsInside);
    }

    /// <summary>
    /// Records the building calls its object receives. IsInside starts as false, so a true value
    /// proves that OnEnterBuilding came, and a later false that OnExitBuilding followed.
    /// </summary>
    private sealed class Witness : Component, IBuilding
    {
        public bool IsInside { get; private set; }

        public void OnEnterBuilding() => IsInside = true;

        public void OnExitBuilding() => IsInside = false;
    }
}
