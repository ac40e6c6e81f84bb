/*
 * Turns a fired melee shot into a lunge of the player's MeleeAttackController. Fire takes the
 * weapon in hand, works out direction and blow, and passes them on; without that controller it
 * does nothing.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Lunges forward with a weapon. The player's own client predicts the lunge.</summary>
[Fires(SkillCategory.Melee)]
public sealed class MeleeGameInputSystem : ProjectileGameInputSystem
{
    protected override bool IsPredicted => true;

    protected override void Fire(SkillProfile skill)
    {
        if (PlayerObject.GetComponent<MeleeAttackController>() is not { } attack)
            return;

        // The lunge locks the weapon that is in the hand.
        TakeInHand(skill);
        BendShot(skill);
        var direction = Normalize(ShootDir);
        var blow = Describe(skill, direction, Tick, skill.SkillData.Get<float>(NetworkDataType.Range));
        // The 2D aim maps to the ground plane, its Y becoming Z. The claimed tick is clamped
        // around the current one: at tick 100, a claim of 0 becomes 100 - RollbackTicks.
        attack.SetupAttack(
            new Vector3(direction.X, 0, direction.Y),
            Math.Clamp(Shoot.Tick, Tick - GameConstants.RollbackTicks, Tick + GameCoreConstants.MaxLagCompensationTicks),
            blow.Speed,
            blow.Damage,
            blow.MaxDistance,
            (int)blow.Knockback,
            skill,
            blow.IsCritical,
            blow.StatusShootArray ?? []);
    }
}
