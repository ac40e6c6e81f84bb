/*
 * Lets a living player use a vest while their shield is not full, and takes the shield's amount
 * from the skill's data.
 */
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>Puts on a bulletproof vest, unless the player already has the strongest protection.</summary>
[Consumes(SkillSubCategory.BulletProof)]
public sealed class BulletProofGameInputSystem : ConsumableGameInputSystem
{
    /// <summary>
    /// A player without a shield has a maximum of 0 and needs the separate check, as 0 of 0 would
    /// count as full; 40 of 100 passes, 100 of 100 does not.
    /// </summary>
    public override bool PreValidate(out NetworkErrorType error) =>
        base.PreValidate(out error) && !Health.IsDead() && (Health.MaxShield == 0 || Health.CurrentShield < Health.MaxShield);

    protected override bool Use(SkillProfile skill)
    {
        Health.SetShield(skill.SkillData.Get<short>(NetworkDataType.Shield), ChangeHealthOrigin.ShieldConsumable, infinite: false, skipSound: false, overrideAmount: false);
        return true;
    }
}
