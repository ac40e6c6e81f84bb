using System.Numerics;
using Engine.Physics;
using Game.Match.Configuration;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Protos;

namespace Game.Match.Tests.Items;

/// <summary>What players bring along, from their profile to what others see of it.</summary>
public sealed class ItemMatchTests : IDisposable
{
    private readonly OpenMatch _match = OpenMatch.Dedicated();
    private readonly Visitor _bob;

    public ItemMatchTests() => _bob = _match.Join("bob");

    [Fact]
    public void Bombs_burst_into_others_and_leave_fire()
    {
        var ann = Join("cluster_bomb", "bomb_fuel");
        Give(ann, SkillCategory.Bomb);
        _match.Wait(5);
        ann.Do(static input => input.ShootInput(new Vector2(0, 0.5f), InventorySlotType.ThirdWeapon, canceled: false));
        var (bombs, fires) = (0, 0);
        for (var i = 0; i < 60; i++)
        {
            _match.Wait(0.05);
            bombs = Math.Max(bombs, CountSeen<TimeBombInflictDamageController>());
            fires = Math.Max(fires, CountSeen<BombFireAreaController>());
        }

        Assert.Equal((4, 4), (bombs, fires)); // the bomb itself lies there until it is gone for everybody
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void All_items_work_together_on_every_side()
    {
        var all = _match.ServerSide.Run(static () => LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items.Select(static item => item.Key).ToArray());
        var ann = Join(all);
        _match.Wait(3);
        Assert.All([_match.ServerSide, ann.Side, _bob.Side], side =>
        {
            var worn = side.Run(() => side.Find(ann.Own!).GetComponents<BaseItemController>());
            Assert.Equal(all.Length, worn.Length);
        });
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void A_vest_saves_its_wearer_once()
    {
        var ann = Join("defibrillator_vest");
        Do(ann, Kill);
        _match.Wait(1);
        Do(ann, Kill);
        Assert.Equal(1, Health(ann).CurrentHealth);
        _match.Wait(1);
        Assert.True(Health(ann).CurrentHealth > 1000);
        Assert.All([ann.Side, _bob.Side], side => Assert.False(side.Run(() => side.Find(ann.Own!).GetComponent<HealthController>()!.IsDead())));
        Do(ann, static player => Assert.False(player.GetComponent<MovementController>()!.IsLocked));
        _match.Wait(3);
        Do(ann, Kill);
        Assert.True(Health(ann).IsReallyDead());
        Assert.Empty(_match.Errors);
    }

    [Theory]
    [InlineData("electric_gauntlets")]
    [InlineData("megaphone")]
    [InlineData("pheromone")]
    public void An_item_helps_with_the_special(string item)
    {
        var ann = Join(item);
        _match.Wait(item == "pheromone" ? 20 : 5);
        Do(ann, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0)));
        Do(_bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(8, 0, 0)));
        _match.Wait(0.5);
        var health = Health(_bob).CurrentHealth;
        ann.Do(static input => input.SpecialInputDown(Vector2.UnitY * 0.4f));
        _match.Wait(0.8);
        var enemy = Server(_bob);
        Assert.True(_match.ServerSide.Run(() => item switch
        {
            "electric_gauntlets" => Health(_bob).CurrentHealth < health,
            "megaphone" => enemy.Transform.Position.X < 6,
            _ => enemy.GetComponent<MovementController>()!.IsLocked && enemy.GetComponent<GameInventoryController>()!.IsInventoryLocked,
        }));
        _match.Wait(4);
        Assert.False(_match.ServerSide.Run(() => enemy.GetComponent<MovementController>()!.IsLocked));
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void A_clown_makes_enemies_laugh_and_stumble()
    {
        var ann = Join("clown_nose");
        _match.Wait(5);
        ann.Do(static input => input.StickerInput("clown_nose"));
        Assert.True(Soon(() => Has(_bob, "SlowDownStatusBehaviour")));
        _match.Wait(2);
        ann.Do(static input => input.StickerInput("clown_nose"));
        Assert.False(Soon(() => Has(_bob, "SlowDownStatusBehaviour"))); // not ready yet
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void Some_items_heal_who_rests_or_was_hit()
    {
        var ann = Join("bandage", "happy_treats", "lunch_box");
        Assert.True(Health(ann).MaxHealth > Health(ann).InitialMaxHealth);
        _match.Wait(9);
        Do(ann, static player => player.GetComponent<HealthController>()!.TakeDamage(1000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        var hurt = Health(ann).CurrentHealth;
        _match.Wait(1.8);
        var bandaged = Health(ann).CurrentHealth;
        Assert.True(bandaged > hurt);
        _match.Wait(4);
        Assert.True(Health(ann).CurrentHealth > bandaged + 350); // more than the bandage gives
    }

    /// <summary>Whoever kills grows, until he dies.</summary>
    [Fact]
    public void Muscles_grow_with_each_kill()
    {
        var ann = Join("inflatable_muscles");
        var (size, damage) = Strength();
        Do(ann, player => player.GetComponent<ItemKillBoostController>()!.KillPlayer(Server(_bob).SceneObject, otherOnRedzone: false));
        _match.Wait(0.5);
        Assert.All(new[] { _match.ServerSide, ann.Side, _bob.Side }, side => Assert.True(side.Run(() => side.Find(ann.Own!).GetComponent<CapsuleCollider>()!.Radius) > size));
        Assert.True(Strength().Damage > damage);

        (float Size, int Damage) Strength() => _match.ServerSide.Run(() => (Server(ann).GetComponent<CapsuleCollider>()!.Radius, Server(ann).GetComponent<DamageController>()!.ApplyAttackModifier(1000)));
    }

    [Fact]
    public void Upgraded_weapons_are_better_in_their_owners_hands()
    {
        var usual = RangeOfBow(0);
        Assert.True(RangeOfBow(5) > usual);

        float RangeOfBow(uint points)
        {
            var name = $"ann{points}";
            var range = new ProfileWeaponAttribute { AttributeName = "range", CurrentPoints = points, MaxPoints = 5, Progression = { 1.1f, 1.2f, 1.3f, 1.4f, 1.5f } };
            _match.Characters[name] = "cat";
            _match.Profiles[name] = new GetPlayerProfileAnswer { CharacterUpgrade = new ProfileCharacterUpgrade { Weapon1 = new ProfileWeaponUpgrade { WeaponId = "bow_focus_shot", Attributes = { range } } } };
            var ann = _match.Join(name);
            Give(ann, SkillCategory.Bow);
            _match.Wait(0.5);
            return ann.Side.Run(() => ann.Own!.GetComponent<GameInventoryController>()!.GetSkillInSlot(InventorySlotType.FirstWeapon)!.SkillData.Get<float>(NetworkDataType.Range));
        }
    }

    public void Dispose() => _match.Dispose();

    private Visitor Join(params string[] items)
    {
        _match.Characters["ann"] = "cat";
        _match.Profiles["ann"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { items.Select(static key => new PlayerProfileItem { Key = key, Level = 10 }) } } };
        var ann = _match.Join("ann");
        Do(ann, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, 0)));
        Do(_bob, static player => player.GetComponent<MovementController>()!.SyncWarp(new Vector3(10, 0, -3)));
        _match.Wait(1);
        return ann;
    }

    private void Give(Visitor player, SkillCategory weapon) =>
        Do(player, own => own.GetComponent<GameInventoryController>()!.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(SkillRarity.Uncommon)!, out _));

    /// <summary>Does something to the server's copy of a player.</summary>
    private void Do(Visitor player, Action<PlayerController> action) => _match.ServerSide.Run(() => action(_match.ServerSide.Find(player.Own!)));

    private PlayerController Server(Visitor player) => _match.ServerSide.Find(player.Own!);

    private HealthController Health(Visitor player) => _match.ServerSide.Run(() => Server(player).GetComponent<HealthController>()!);

    private static void Kill(PlayerController player) =>
        player.GetComponent<HealthController>()!.TakeDamage(30_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);

    private bool Has(Visitor player, string status) => _match.ServerSide.Run(() =>
        Server(player).GetComponent<StatusSystem>()!.HasBehaviourActive(GameCore.Config.Load<StatusBehaviour>(status)!.BehaviourKey));

    private bool Soon(Func<bool> evidence)
    {
        for (var i = 0; i < 30 && !evidence(); i++)
            _match.Wait(0.05);

        return evidence();
    }

    private int CountSeen<T>() where T : class => _bob.Side.Run(static () => Runtime.Current.Scenes.FindAll<T>().Length);
}
