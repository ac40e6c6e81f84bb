/*
 * Fires a swing around the player in two separate steps. Fire hands the described blow to
 * RoundMeleeAttackController, which finds and hits the victims, while ExecutePosNotify tells the
 * IMelee observers how to show the swing.
 */
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Swings a weapon all around its player.</summary>
[Fires(SkillCategory.RoundMelee)]
public sealed class RoundMeleeGameInputSystem : ProjectileGameInputSystem
{
    protected override bool IsPredicted => true;

    public override void ExecutePosNotify()
    {
        base.ExecutePosNotify();
        if (Skill is not { } skill)
            return;

        var radius = skill.SkillData.Get<float>(NetworkDataType.Range);
        var behaviour = Inventory.GetWeaponBehaviourByCategory(skill.Category);
        // Observers get the actual radius beside the weapon's range for this rarity, for example 6
        // and 5. Without a behaviour both are equal, so the swing counts as normal size.
        var usual = behaviour.Exists() ? behaviour.GetRangeFromRarity(skill.Rarity) : radius;
        foreach (var shown in PlayerObject.Each<IMelee>())
            shown.OnRoundMeleeAttack(skill.Rarity == SkillRarity.Unique, PlayerObject.GetComponent<ISkillTrailKnockback>()?.IsActive(SkillCategory.Spear) == true, radius, usual);
    }

    protected override void Fire(SkillProfile skill)
    {
        if (PlayerObject.GetComponent<RoundMeleeAttackController>() is not { } attack)
            return;

        var swing = Describe(skill, ShootDir, Tick, skill.SkillData.Get<float>(NetworkDataType.Range));
        // The claimed tick goes in unchanged, because SetupAttack limits it itself.
        attack.SetupAttack(
            Shoot.Tick, ProjectileId, swing.Damage, swing.MaxDistance, (int)swing.Knockback, skill.Category, swing.IsCritical, swing.StatusShootArray ?? []);
    }
}
