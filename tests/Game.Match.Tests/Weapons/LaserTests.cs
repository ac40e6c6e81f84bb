/*
 * Checks that every client sees the line of a unique rifle while it is aimed, that a legendary one
 * has none, and that the line goes when the aim is cancelled. The inputs are sent from the
 * player's side, and what is shown is read on each client.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class LaserTests
{
    [Theory]
    [InlineData(SkillRarity.Unique, true)]
    [InlineData(SkillRarity.Legendary, false)]
    public void Everybody_sees_where_the_rarest_rifle_is_aimed_until_its_player_thinks_better_of_it(SkillRarity rarity, bool hasLaser)
    {
        using var match = new SpecialMatch("Koala", host: false, foes: new Vector3(6, 0, 0));
        match.LookOn();
        var slot = match.OnServer(() =>
        {
            var inventory = match.Of<GameInventoryController>();
            Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Gun).GetSkillProfile(rarity)!, out _));
            return inventory.GetSlotsWithCategory(SkillCategory.Gun)[0];
        });
        // Each client gets the component on its own copy of the animal, and IsShown relies on its
        // being there.
        foreach (var side in match.World.Clients)
            side.Run(() => side.Find(match.Animal).AddComponent<LaserSight>());

        match.World.Ticks(20);
        // Sends one aim per tick, as a dragged control does.
        for (var i = 0; i < 20; i++)
        {
            Send(tick => new AimDynamicGameInput(new AimedSlot(slot, Vector2.UnitX), tick, isDragging: true));
            match.World.Ticks(1);
        }

        Assert.All(match.World.Clients, side => Assert.Equal(hasLaser, IsShown(side)));

        Send(tick => new AimHideDynamicGameInput(slot, Cancelled: true, tick));
        match.World.Ticks(10);
        Assert.All(match.World.Clients, side => Assert.False(IsShown(side)));

        // The input is built inside Run, so that it carries the player's tick at the moment of
        // sending.
        void Send<T>(Func<int, T> input) where T : struct, IGameInput<T> =>
            match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddInput(input(match.Player.Tick), sendToServer: true, serverValidation: false));

        // The pattern is false for a missing line as well as for one that is switched off.
        bool IsShown(MatchSide side) => side.Run(() => side.Find(match.Animal).GetComponent<LaserSight>()!.GetComponentInChildren<LineRenderer>() is { Enabled: true });
    }
}
