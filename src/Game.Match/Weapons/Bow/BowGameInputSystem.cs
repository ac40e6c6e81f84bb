using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Shoots one arrow, which starts in the next tick.</summary>
[Fires(SkillCategory.Bow)]
public sealed class BowGameInputSystem : ProjectileGameInputSystem
{
    protected override void Fire(SkillProfile skill)
    {
        BendShot(skill);
        Spawn(Describe(skill, Normalize(ShootDir), Tick + 1, skill.SkillData.Get<float>(NetworkDataType.Range) + Inventory.RangeWeaponModifier));
    }
}
