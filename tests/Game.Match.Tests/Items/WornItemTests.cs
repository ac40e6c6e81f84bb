/*
 * Checks items whose effect shows on the wearer or close by, mostly through state read on the
 * server. Each test lets Ann join with one item, brings about the situation the item reacts to,
 * and compares before and after. Where an effect is meant to end, waits are placed on both sides
 * of that moment. Bob serves as owner of a box, attacker, victim or team mate.
 */
using System.Numerics;
using Engine.Navigation;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Tests.Items;

/// <summary>The effects of single items on their wearer.</summary>
public sealed class WornItemTests : ItemMatch
{
    [Fact]
    public void A_tools_kit_takes_apart_what_others_have_put_up()
    {
        var ann = Join("tools_kit");
        var box = Match.ServerSide.Run(() =>
        {
            var made = GameCore.Instance!.SceneObjectFactory.Instantiate<DestructibleBoxController>(Server(ann).Transform.Position + new Vector3(1.2f, 0, 0), Quaternion.Identity);
            // Bob is named as the owner, since the kit works on what others have put up. The box
            // gets its owner before it is spawned.
            made.Setup(Vector3.UnitZ, Server(Bob).SceneObject);
            ServerSpawnController.SpawnObject(made.SceneObject);
            return made;
        });
        Match.Wait(0.5);
        // Half a second in, the work has begun; after two seconds the box must be gone and its
        // reward handed over. The early look shows that the box is taken apart over time and does
        // not just vanish.
        Assert.True(Match.ServerSide.Run(() => Server(ann).GetComponent<ItemToolsKitController>()!.IsPickingUp));
        Match.Wait(1.5);
        Assert.False(Match.ServerSide.Run(() => box.Exists()));
        Assert.Equal(600, Health(ann).CurrentShield);
        Assert.True(Match.ServerSide.Run(() => Server(ann).GetComponent<GameInventoryController>()!.HasSkillInSlot(InventorySlotType.FirstConsumable)));
    }

    [Fact]
    public void A_metal_detector_leads_to_something()
    {
        Match.ServerSide.Run(static () =>
        {
            // The server needs ground on which a find can be placed, so it gets a flat square from
            // -50 to 50 before Ann joins.
            var ground = new NavigationMeshBuilder();
            ground.AddGround(new Vector2(-50), new Vector2(50));
            Runtime.Current.Get<NavigationSystem>().Mesh = ground.Build();
        });
        var ann = Join("metal_detector");
        Match.Wait(61);
        var before = Count();
        // Ann is set on up to 12 points of a circle with radius 11 around (10, 0, 0), about 5.7
        // units apart, until something turns up. The direction of the find is not known
        // beforehand, so she tries them in turn.
        for (var angle = 0; angle < 360 && Count() == before; angle += 30)
        {
            Do(ann, player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0) + 11 * new Vector3(MathF.Cos(angle * MathF.PI / 180), 0, MathF.Sin(angle * MathF.PI / 180))));
            Match.Wait(0.2);
        }

        Assert.Equal(before + 1, Count());

        // Others may drop a weapon meanwhile.
        int Count() => Match.ServerSide.Run(static () => Runtime.Current.Scenes.FindAll<DroppableController>().Count(static item => item.SkillProfile?.Category is SkillCategory.MedKit or SkillCategory.Consumable));
    }

    [Fact]
    public void Coffee_wears_off()
    {
        var ann = Join("coffee_mug");
        var speed = Speed();
        Assert.True(speed > 0);
        Match.Wait(10);
        // After 10 seconds the bonus must be smaller but not gone, which tells a slow fading from
        // a sudden end. After 31 seconds it must be exactly 0.
        Assert.InRange(Speed(), 0.1f, speed - 0.1f);
        Match.Wait(21);
        Assert.Equal(0, Speed());

        float Speed() => Match.ServerSide.Run(() => Server(ann).GetComponent<MovementController>()!.AdditionalSpeed);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_blanket_keeps_the_fire_off_for_a_while(bool ofBomb)
    {
        var ann = Join("fire_blanket");
        Match.Wait(4);
        // Bob's fire is put straight into the match, without a throw. In the other case Ann is
        // moved far away to x = 900, where she takes harm without any bomb.
        if (ofBomb)
            Do(Bob, static bob => BombFireAreaController.Spawn<BombFireAreaController>(new BombFireAreaProperties(4, 50, bob.NetId, 200, 20, 5, new Vector3(10, 0, 0), GameCore.Tick)));
        else
            Do(ann, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(900, 0, 0)));

        // This is the live controller and not a number, so the checks below read the health of
        // their own moment: untouched after four seconds, reduced after seven. The second check
        // also proves that there was a danger to be kept off.
        var health = Health(ann);
        Match.Wait(4);
        Assert.Equal(health.MaxHealth, health.CurrentHealth);
        Match.Wait(3);
        Assert.True(health.CurrentHealth < health.MaxHealth);
    }

    [Fact]
    public void A_badge_wins_over_a_guard()
    {
        var ann = Join("guard_badge");
        Match.Wait(5);
        var guard = Match.ServerSide.Run(() =>
        {
            var found = GameCore.MatchReferee!.PlayersCollection.GuardsInGame[0];
            // The guard is brought to two units from Ann, so the test does not depend on where
            // guards stand in the arena.
            found.GetComponent<MovementController>()!.SyncWarp(Server(ann).Transform.Position + Vector3.UnitX * 2);
            return found.GetComponent<PlayerController>()!;
        });
        Match.Wait(0.2);
        ann.Do(static input => input.StickerInput("guard_badge"));
        Assert.True(Soon(() => Match.ServerSide.Run(() => GameCore.Instance!.RefereeHolder.IsSameTeam(guard.NetId, Server(ann).NetId, strongOnly: true))));
    }

    [Fact]
    public void A_tooth_heals_who_is_badly_hurt()
    {
        var ann = Join("vampire_tooth");
        // At full health a hit must bring nothing. After the loss of 2000, the same hit of 500
        // must give 50 to 80 back.
        Assert.Equal(0, Bite());
        Do(ann, static player => player.GetComponent<HealthController>()!.TakeDamage(2000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false));
        Assert.InRange(Bite(), 50, 80);

        // Ann's health is read right after the hit, without a wait, so the healing has to happen
        // within the damage call itself.
        int Bite()
        {
            var before = Health(ann).CurrentHealth;
            Do(Bob, player => player.GetComponent<HealthController>()!.TakeDamage(500, Server(ann).SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
            return Health(ann).CurrentHealth - before;
        }
    }

    [Fact]
    public void A_coat_shares_med_kits_with_friends()
    {
        var ann = Join("doctors_coat");
        Do(ann, player => GameCore.TeamManager!.AddPlayerInTeam(GameCore.TeamManager.GetTeamId(player.NetId), Server(Bob).NetId));
        // Bob is hurt first, because at full health he could not gain anything. Ann stays unhurt,
        // so his share cannot depend on what she herself regains.
        Do(Bob, static player => player.GetComponent<HealthController>()!.TakeDamage(2000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false));
        var hurt = Health(Bob).CurrentHealth;
        // The healing has the origin of a consumable, which stands for using a med-kit.
        Do(ann, static player => player.GetComponent<HealthController>()!.HealPercent(45, ChangeHealthOrigin.HealConsumable, force: false));
        Assert.True(Health(Bob).CurrentHealth > hurt + 500);
    }

    [Fact]
    public void A_cape_lets_its_wearer_dash_out_of_bushes()
    {
        var ann = Join("leaf_cape");
        // The change from bush to grass is reported to the item directly, so the arena needs no
        // bush at a known place.
        Do(ann, static player => player.GetComponent<ItemBushExitSpeedBonusController>()!.OnBiomeChange(BiomeType.BushDefault, BiomeType.GrassDefault));
        Match.Wait(0.2);
        Assert.Equal(2.5f, Speed(), 2);
        Match.Wait(2);
        // The bonus starts at 2.5, has to be partly gone 2.2 seconds after leaving the bush, and
        // must be 0 after 3.4 seconds.
        Assert.InRange(Speed(), 1.2f, 2);
        Match.Wait(1.2);
        Assert.Equal(0, Speed(), 2);

        float Speed() => Match.ServerSide.Run(() => Server(ann).GetComponent<MovementController>()!.AdditionalSpeed);
    }
}
