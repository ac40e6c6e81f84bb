/*
 * Checks the bow of the fox and the spear of the flamingo, whose throws come down on a circle
 * around a chosen place. Two tests use Throw, which gives the weapon, applies an upgrade of the
 * radius, sends the shot from the player's side and lets 60 ticks pass. The other two send aims
 * and taps as the controls do, and look at the shown aim or at the thrown FocusThrowController.
 * SpecialMatch holds the animal and its foes, and AreHurt has one entry for each foe.
 */
using System.Numerics;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Sound;

namespace Game.Match.Tests.Weapons;

public sealed class FocusThrowTests
{
    /// <summary>
    /// The place at which Throw aims. Foes stand there, or 3 units beside it.
    /// </summary>
    private static readonly Vector3 Ahead = new(6, 0, 0);

    /// <summary>The upgrades of a weapon are found by the origin of its damage.</summary>
    [Theory]
    [InlineData("Fox", SkillCategory.Bow, ChangeHealthOrigin.DamageBow)]
    [InlineData("Flamingo", SkillCategory.Spear, ChangeHealthOrigin.DamageSpear)]
    public void What_comes_down_from_above_hurts_and_sounds_as_the_weapon_that_threw_it(string animal, SkillCategory weapon, ChangeHealthOrigin origin)
    {
        using var match = SpecialMatch.InTheOpen(animal, host: false, static _ => { }, Ahead);
        Throw(match, weapon, upgrade: 0);
        Assert.Equal([true], match.AreHurt);
        Assert.Equal(origin, match.Foes[0].LastChangeHealthOrigin);
        Assert.True(match.Of<GameInventoryController>().GetSoundEvent(weapon, SoundType.SkillProjectileHit).IsValid);
    }

    [Theory]
    [InlineData("Fox", SkillCategory.Bow)]
    [InlineData("Flamingo", SkillCategory.Spear)]
    public void An_upgrade_of_the_radius_lets_it_strike_a_wider_area(string animal, SkillCategory weapon)
    {
        // The foe is 3 units beside the target: outside the smallest circle, but inside once the
        // upgrade of 0.5 has widened it.
        using var match = SpecialMatch.InTheOpen(animal, host: false, static _ => { }, Ahead + new Vector3(0, 0, 3));
        Throw(match, weapon, upgrade: 0);
        Assert.Equal([false], match.AreHurt);
        // The first throw gets these ticks on top of the 60 in Throw, so that a wound after the
        // second can only come from the second.
        match.World.Ticks(80);
        Throw(match, weapon, upgrade: 0.5f);
        Assert.Equal([true], match.AreHurt);
    }

    /// <summary>While the weapon recharges, it is aimed as others are, and a throw ends that aim, too.</summary>
    [Fact]
    public void After_a_throw_its_player_aims_no_longer()
    {
        using var match = new SpecialMatch("Fox", host: false, Ahead);
        match.World.Register("FocusThrowController");
        var slot = match.Of<GameInventoryController>().GetSlotsWithCategory(SkillCategory.Bow)[0];
        match.TakeUpWeapon(slot);
        match.World.Ticks(10);
        // The holder works on the player's own copy of the animal, where the inputs of the
        // controls arise.
        var inputs = match.Player.Run(() => new GameInputHolder { Behaviour = match.Player.Find(match.Animal).GetComponent<GameInputController>() });
        // With canUse false, the aim is that of a weapon that can't be fired yet.
        match.World.Ticks(10, () => match.Player.Run(() => inputs.AimInput(Vector2.UnitX, slot, isCancelling: false, canUse: false)));
        // Without this check, the last one would also pass if the aim had never been shown.
        Assert.Contains("aims True", match.Describe(match.Animal));

        // The aim ends as a throw and not as a cancellation.
        match.Player.Run(() => inputs.AddStopAimDynamicInput(slot, canceled: false));
        match.World.Ticks(60);
        Assert.DoesNotContain("aims True", match.Describe(match.Animal));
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
        // The upper bound is nine tenths of the weapon's radius, so a tap that threw at once, with
        // the full circle, would fail.
        Assert.InRange(thrown.Radius, thrown.MinRadius, 0.9f * inventory.GetSkillInSlot(slot)!.SkillData.Get<float>(NetworkDataType.Radius));
    }

    /// <summary>Throws at a place straight ahead after a long aim, when the circle has its smallest radius.</summary>
    private static void Throw(SpecialMatch match, SkillCategory weapon, float upgrade)
    {
        var inventory = match.Of<GameInventoryController>();
        var slot = inventory.GetSlotsWithCategory(weapon)[0];
        // Runs on the server in a fixed order: the skill must be in its slot before the upgrade
        // can change it, and the range is read last, with all changes made.
        var range = match.OnServer(() =>
        {
            Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon).GetSkillProfile(SkillRarity.Rare)!, out _));
            var skill = inventory.GetSkillInSlot(slot)!;
            // Any weapon but the bow gets the key of the spear, so a third weapon would need a
            // case of its own.
            GameCore.Config.Find<ItemWeaponPropertyData>()!.Apply(WeaponAttributeKeys.GetWeaponAttributeKey(weapon == SkillCategory.Bow ? "bow_focus_shot" : "spear_focus_throw", "radius"), skill, upgrade);
            // Stands in for the long aim by making the radius the smallest one. This replaces what
            // the upgrade may have written to the radius, so the upgrade shows only through the
            // minimum.
            skill.SkillData.Set(skill.SkillData.Get<float>(NetworkDataType.MinValue), NetworkDataType.Radius);
            return skill.SkillData.Get<float>(NetworkDataType.Range);
        });
        match.World.Ticks(10);
        // The input takes the target as a share of the range: with a range of 12, a place 6 units
        // ahead would be (0.5, 0).
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddInput(
            new ShootGameInput(slot, match.Player.Tick, 0, Ahead.ToVector2() / range), sendToServer: true, serverValidation: false));
        match.World.Ticks(60);
    }
}
