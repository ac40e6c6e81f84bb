/*
 * Tests a hider with a barrel against a seeker with a bow, and a bomb against a thin wall. Oppose
 * sets up the duel on the server: the hider at the origin, the seeker 5 units along Z, each with
 * the needed item from Give. The duels then go through the same steps: visible, hidden by the
 * barrel, unhurt but revealed by the first shot, hurt by the second. The dedicated match asks
 * Ben's client what it sees, whereas the hosted one asks the server on behalf of a bot.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Tests players who take cover behind or in something.</summary>
public sealed class CoverTests
{
    private const InventorySlotType Pocket = InventorySlotType.FirstConsumable;

    [Fact]
    public void A_barrel_hides_its_player_and_takes_the_first_hit()
    {
        using var match = OpenMatch.Dedicated(delay: 0.1);
        match.Characters["Ben"] = "penguin";
        var (ann, ben) = (match.Join("Ann"), match.Join("Ben"));
        match.ServerSide.Run(() =>
        {
            // Sends the bots far away, so that changes in health come from Ben's shots alone.
            foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                bot.GetComponent<MovementController>()!.SyncWarp(new Vector3(-28, 0, 28));

            Oppose(On(match.ServerSide).SceneObject, match.ServerSide.Find(ben.Own!).SceneObject);
        });
        match.Wait(1);
        Assert.Equal(VisibilityStatus.Visible, SeenByBen());

        ann.Do(static input => input.UseConsumableInput(Pocket, Vector2.Zero));
        match.Wait(1);
        Assert.Equal(VisibilityStatus.Invisible, SeenByBen());
        // The barrel is used up on placing, so the slot must be empty.
        Assert.False(On(match.ServerSide).GetComponent<GameInventoryController>()!.HasSkillInSlot(Pocket));

        ann.Run(1, 0);
        match.Wait(1);
        ann.Do(static input => input.StopMoveInput());
        match.Wait(0.5);
        Assert.True(ben.Seen["Ann"].X > 2);
        // Each side must have exactly one barrel that belongs to its own copy of Ann. The distance
        // is measured within one side, because with the delay the sides may place her differently.
        Assert.All([match.ServerSide, ann.Side, ben.Side], side => side.Run(() =>
            Assert.Single(Runtime.Current.Scenes.FindAll<BarrelController>(), barrel =>
                barrel.OwnerNetworkId == On(side).NetId && Vector3.Distance(barrel.Transform.Position, On(side).Transform.Position) < 0.5f)));

        var health = Health();
        Shoot();
        Assert.Equal(health, Health());
        // The first hit costs no health but destroys the cover, so the next one can hurt.
        Assert.Equal(VisibilityStatus.Visible, SeenByBen());

        Shoot();
        Assert.True(Health() < health);

        PlayerController On(MatchSide side) => side.Find(ann.Own!);

        int Health() => On(match.ServerSide).GetComponent<HealthController>()!.CurrentHealth;

        VisibilityStatus SeenByBen() => ben.Side.Run(() => On(ben.Side).GetComponent<VisibilityController>()!.IsVisibleBy(ben.Own!.GetComponent<VisibilityController>()));

        void Shoot()
        {
            // Ann has run sideways, so the direction comes from both positions as Ben sees them.
            // The input is flat: world X and Z become its X and Y.
            var way = ben.Seen["Ann"] - ben.Seen["Ben"];
            ben.Do(input => input.ShootInput(Vector2.Normalize(new Vector2(way.X, way.Z)), InventorySlotType.FirstWeapon, canceled: false));
            match.Wait(3);
        }
    }

    /// <summary>In its first ticks, a bomb rolls farther than the wall is thick.</summary>
    [Theory]
    [InlineData(0.8f)]
    [InlineData(1.3f)]
    [InlineData(1.8f)]
    public void A_bomb_does_not_roll_through_the_wall_of_a_house(float distance)
    {
        // The other player stands at 2.8, behind the wall at each of the tested distances.
        using var match = SpecialMatch.InTheOpen("Orca", host: false, static _ => { }, new Vector3(2.8f, 0, 0));
        match.TakeUpWeapon(InventorySlotType.ThirdWeapon);
        match.OnServer(() =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            wall.Transform.Position = new Vector3(distance, 0, 0);
            // The wall is only 0.3 thick, so at distance 0.8 it spans 0.65 to 0.95. Its length of
            // 8 along Z keeps the bomb from passing around it.
            wall.AddComponent<BoxCollider>().Size = new Vector3(0.3f, 4, 8);
        });
        match.World.Ticks(5);
        // Without a bomb actually thrown, the unhurt player below would prove nothing.
        Assert.True(match.Shoot(InventorySlotType.ThirdWeapon));
        match.World.Ticks(40);
        Assert.Equal([false], match.AreHurt);
    }

    [Fact]
    public void A_barrel_does_the_same_where_only_bots_look_for_its_player()
    {
        var (match, ann) = OpenMatch.Hosted("Ann");
        // A deconstruction cannot carry a using, so this extra variable is what disposes the
        // match.
        using var _ = match;
        match.Wait(5);
        var own = ann.Own!;
        var bot = match.ServerSide.Run(() =>
        {
            var bots = GameCore.MatchReferee!.PlayersCollection.BotsInGame;
            // The loop also moves the bot that is chosen as seeker, so Oppose must come afterwards
            // to bring it back.
            foreach (var other in bots)
                other.GetComponent<MovementController>()!.SyncWarp(new Vector3(-28, 0, 28));

            bots[0].GetComponent<GameInventoryController>()!.FirstWeaponBehaviour = Runtime.Current.Get<AssetDatabase>().Load<BaseSkillBehaviour>("LionBow")!;
            Oppose(own.SceneObject, bots[0]);
            return bots[0];
        });
        match.Wait(1);
        Assert.Equal(VisibilityStatus.Visible, SeenByBot());

        ann.Do(static input => input.UseConsumableInput(Pocket, Vector2.Zero));
        match.Wait(1);
        Assert.Equal(VisibilityStatus.Invisible, SeenByBot());

        var health = own.GetComponent<HealthController>()!;
        var before = health.CurrentHealth;
        Shoot();
        Assert.Equal(before, health.CurrentHealth);
        Assert.Equal(VisibilityStatus.Visible, SeenByBot());

        Shoot();
        Assert.True(health.CurrentHealth < before);

        // A bot has no client of its own, so the server's view decides.
        VisibilityStatus SeenByBot() => match.ServerSide.Run(() => own.GetComponent<VisibilityController>()!.IsVisibleBy(bot.GetComponent<VisibilityController>()));

        void Shoot()
        {
            // The bot stands at Z 5 and its target stays at the origin, so a fixed shot towards
            // negative Z meets it.
            match.ServerSide.Run(() => bot.GetComponent<GameInputController>()!.AddInput(
                new ShootGameInput(InventorySlotType.FirstWeapon, GameCore.Tick, 0, -Vector2.UnitY), sendToServer: true, serverValidation: false));
            match.Wait(3);
        }
    }

    /// <summary>Clients forget distant players sooner than their barrels.</summary>
    [Fact]
    public void A_barrel_hides_its_player_from_whoever_comes_back_until_it_breaks()
    {
        using var match = OpenMatch.Dedicated();
        var (ann, ben) = (match.Join("Ann"), match.Join("Ben"));
        match.WaitForStart();
        var hider = match.ServerSide.Find(ann.Own!);
        match.ServerSide.Run(() =>
        {
            hider.GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);
            // Puts the barrel up directly on the server, without an item in the inventory.
            Assert.True(BarrelGameInputSystem.PlacePlayerInsideBarrel(hider.SceneObject));
        });
        Go(5);
        Assert.Equal(VisibilityStatus.Invisible, SeenByBen());

        // At 31 units Ben's client drops Ann, which the null below confirms. On his return her new
        // copy has to be hidden by the barrel again.
        Go(31);
        Assert.Null(ben.Side.TryFind(ann.Own!));
        Go(5);
        Assert.Equal(VisibilityStatus.Invisible, SeenByBen());

        Go(60);
        // The barrel breaks while Ben is 60 units away, so his client must get this right when he
        // comes back. One point of damage is enough, and invincibility is bypassed so that it
        // counts.
        match.ServerSide.Run(() => hider.GetComponent<HealthController>()!.TakeDamage(1, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        Go(5);
        Assert.Equal(VisibilityStatus.Visible, SeenByBen());

        void Go(float distance)
        {
            match.ServerSide.Run(() => match.ServerSide.Find(ben.Own!).GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, distance)));
            match.Wait(2);
        }

        // Looks Ann up anew on each call, since the client's earlier copy is gone after Ben has
        // been far away.
        VisibilityStatus SeenByBen() => ben.Side.Run(() => ben.Side.Find(ann.Own!).GetComponent<VisibilityController>()!.IsVisibleBy(ben.Own!.GetComponent<VisibilityController>()));
    }

    /// <summary>Places a player with a barrel in front of a player with a bow.</summary>
    private static void Oppose(SceneObject hider, SceneObject seeker)
    {
        // Both warps and the inventory changes need the server's copies of the players, so callers
        // run this on the server side.
        hider.GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);
        seeker.GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, 5));
        var skills = GameCore.Config.SkillsConfig;
        Give(hider, skills.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Barrel), SkillRarity.None);
        Give(seeker, skills.GetFirstSubCategorySkillObject(SkillCategory.Bow), SkillRarity.Uncommon);
    }

    /// <summary>
    /// Asserting here makes a failed setup show at once, not later as a missing barrel or shot.
    /// </summary>
    private static void Give(SceneObject player, SkillObject skill, SkillRarity rarity) =>
        Assert.True(player.GetComponent<GameInventoryController>()!.AddSkill(skill.GetSkillProfile(rarity)!, out _));
}
