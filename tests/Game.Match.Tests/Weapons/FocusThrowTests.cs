using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class FocusThrowTests
{
    /// <summary>The upgrades of a weapon are found by the origin of its damage.</summary>
    [Theory]
    [InlineData("Fox", SkillCategory.Bow, ChangeHealthOrigin.DamageBow)]
    [InlineData("Flamingo", SkillCategory.Spear, ChangeHealthOrigin.DamageSpear)]
    public void What_comes_down_from_above_hurts_as_the_weapon_that_threw_it(string animal, SkillCategory weapon, ChangeHealthOrigin origin)
    {
        const float Distance = 6;
        using var match = new SpecialMatch(animal, foes: new Vector3(Distance, 0, 0));
        match.World.Register("FocusThrowController");
        var inventory = match.Of<GameInventoryController>();
        var slot = inventory.GetSlotsWithCategory(weapon)[0];
        var range = match.OnServer(() =>
        {
            Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(SkillRarity.Rare)!, out _));

            // After a long aim, the circle has its smallest radius.
            var data = inventory.GetSkillInSlot(slot)!.SkillData;
            data.Set(data.Get<float>(NetworkDataType.MinValue), NetworkDataType.Radius);
            return data.Get<float>(NetworkDataType.Range);
        });
        match.World.Ticks(10);
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddInput(
            new ShootGameInput(slot, match.Player.Tick, 0, Vector2.UnitX * Distance / range), sendToServer: true, serverValidation: false));
        match.World.Ticks(60);
        Assert.Equal([true], match.AreHurt);
        Assert.Equal(origin, match.Foes[0].LastChangeHealthOrigin);
    }

    /// <summary>A tap aims for some ticks before it throws. The circle shrinks meanwhile.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_counts_as_a_short_aim(bool host)
    {
        using var match = new SpecialMatch("Fox", host, new Vector3(6, 0, 0));
        match.World.Register("FocusThrowController");
        var inventory = match.Of<GameInventoryController>();
        var slot = inventory.GetSlotsWithCategory(SkillCategory.Bow)[0];
        match.OnServer(() => Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Rare)!, out _)));
        match.World.Ticks(10);
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddAutoAimInput(slot, out _));
        match.World.Ticks(20);
        var thrown = Assert.Single(match.World.Server.Runtime.Scenes.FindAll<FocusThrowController>()).Properties;
        Assert.InRange(thrown.Radius, thrown.MinRadius, 0.9f * inventory.GetSkillInSlot(slot)!.SkillData.Get<float>(NetworkDataType.Radius));
    }
}
