using System.Numerics;
using Game.Match.Configuration;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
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

    private int CountSeen<T>() where T : class => _bob.Side.Run(static () => Runtime.Current.Scenes.FindAll<T>().Length);
}
