/*
 * Checks that even a small upgrade of the range carries an attack farther. Reach plays one attack
 * in a match of its own and returns the farthest X, and the test compares the ways with and
 * without the upgrade.
 */
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Attacks move in whole ticks. A point for the range is worth much less than the way of one tick.</summary>
public sealed class RangeUpgradeTests
{
    /// <summary>
    /// The ratio must be 1.02 within 0.005, so a point that was lost in rounding to whole ticks,
    /// with a ratio of 1, fails.
    /// </summary>
    private const float OnePoint = 0.02f;

    [Theory]
    [InlineData("Bat", SkillCategory.Spear, "wpn_range_spear")]
    [InlineData("Chameleon", SkillCategory.Bow, "wpn_range_bow")]
    public void Each_point_takes_an_attack_farther(string animal, SkillCategory weapon, string attribute) =>
        Assert.Equal(1 + OnePoint, Reach(animal, weapon, attribute, OnePoint) / Reach(animal, weapon, attribute, upgrade: 0), 0.005f);

    private static float Reach(string animal, SkillCategory weapon, string attribute, float upgrade)
    {
        using var match = SpecialMatch.InTheOpen(animal, host: false, static _ => { });
        var slot = match.OnServer(() => match.Of<GameInventoryController>().GetSlotsWithCategory(weapon)[0]);
        match.TakeUpWeapon(slot);
        match.OnServer(() => GameCore.Config.Find<ItemWeaponPropertyData>()!.Apply(attribute, match.Of<GameInventoryController>().GetSkillInSlot(slot)!, upgrade));
        match.World.Ticks(10);
        Assert.True(match.Shoot(slot));
        var farthest = 0f;
        // Looks during all 30 ticks, as a projectile may be gone at the end. The animal's own
        // position counts for thrusts without a projectile and keeps Max from failing on an empty
        // sequence.
        match.World.Ticks(30, () => farthest = MathF.Max(farthest, match.OnServer(() =>
            Runtime.Current.Scenes.FindAll<ProjectileController>().Select(static shot => shot.Transform.Position.X).Append(match.Position.X).Max())));
        return farthest;
    }
}
