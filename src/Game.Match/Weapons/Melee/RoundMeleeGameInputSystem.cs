using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Swings a weapon all around its player.</summary>
[Fires(SkillCategory.RoundMelee)]
public sealed class RoundMeleeGameInputSystem : ProjectileGameInputSystem
{
    protected override void Fire(SkillProfile skill)
    {
        if (PlayerObject.GetComponent<RoundMeleeAttackController>() is not { } attack)
            return;

        var swing = Describe(skill, ShootDir, Tick, skill.SkillData.Get<float>(NetworkDataType.Range));
        attack.SetupAttack(
            Shoot.Tick, ProjectileId, swing.Damage, swing.MaxDistance, (int)swing.Knockback, skill.Category, swing.IsCritical, swing.StatusShootArray ?? []);
    }
}
