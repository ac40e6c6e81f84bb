/*
 * Handles the aim of a special or a consumable, whose direction turns the character only if the
 * skill has IsJoystickRotationEnabled. PreValidate and Validate both end in GenericValidate, so an
 * input is refused when its slot is locked at this tick or holds no skill. ExecuteLogic turns the
 * character on the server only, while ExecutePosNotify also shows the hint and may lock the
 * inventory until AimHideGenericGameInputSystem unlocks it.
 */
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Turns a character in the direction in which its player aims a special or a consumable, if the skill turns it.</summary>
[CarriesOut(InputType.AimGeneric)]
public sealed class AimGenericGameInputSystem : AimGameInputSystem, ICarriesOut<AimGenericGameInput>
{
    public override bool PreValidate(out NetworkErrorType error) => base.PreValidate(out error) && GenericValidate();

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && GenericValidate();

    public override void ExecuteLogic()
    {
        if (IsServer)
            Turn();
    }

    public override void ExecutePosNotify()
    {
        Turn();
        // Adjust takes the place of CreateHintSkill here, so RangeWeaponModifier does not lengthen
        // these hints.
        ShowHint(Adjust);
        // The lock's origin is derived from the subcategory. AimHideGenericGameInputSystem derives
        // it the same way to unlock, so the two must stay in step.
        if (Inventory.IsLocalPlayer && Skill is { LockWeaponsOnAim: true } skill)
            Inventory.LockInventory(LockOriginExtension.ToLock(skill.SubCategory), -1, int.MaxValue);
    }

    public void Setup(AimGenericGameInput input) => Setup(input.Aim);

    protected override SkillHintProperties DescribeAim(SkillProfile skill, bool canUse)
    {
        var style = Inventory.GetWeaponStyle(skill.Category);
        // In the default case, a special whose ISustainedSkill is active counts as usable even
        // when canUse is false, for example while its cooldown runs.
        return skill.SubCategory switch
        {
            SkillSubCategory.RatCommand or SkillSubCategory.OxpeckerCommand => new SpecialCommandHintProperties(Input.AimDir, Input.IsCancelling, canUse, style, PlayerNetId),
            SkillSubCategory.DestructibleBox => new DestructibleBoxHintProperties(Input.AimDir, Input.IsCancelling, canUse, style, DestructibleBoxGameInputSystem.FindDistance(PlayerObject.Transform.Position, Input.AimDir.ToVector3().ToDirection())),
            SkillSubCategory.AbilitySystemSpecial => new AbilitySystemHintProperties(Input.AimDir, Input.IsCancelling, canUse, skill.HintCategory),
            _ => base.DescribeAim(skill, canUse || (Input.SlotType == InventorySlotType.Special && PlayerObject.GetComponent<ISustainedSkill>() is { IsActive: true })),
        };
    }

    /// <summary>Copies a roar with the range and the angle that the player's instinct gives it.</summary>
    private SkillProfile Adjust(SkillProfile skill)
    {
        if (skill.SubCategory != SkillSubCategory.RoarGunSpecial || PlayerObject.GetComponent<IRoarModifier>() is not { } roar || !roar.IsComponentEnabled())
            return skill;

        // The modified values go into a new profile, as the skill in the slot must keep its own
        // range and angle.
        var copy = new SkillProfile(skill.GetProfileData());
        copy.SkillData.Set(roar.GetModifiedRange(), NetworkDataType.Range);
        copy.SkillData.Set(roar.GetModifiedAngle(), NetworkDataType.Angle);
        return copy;
    }

    private bool GenericValidate() => !Inventory.IsSlotLocked(Input.SlotType, Tick) && Skill != null;

    private void Turn()
    {
        if (Skill is { IsJoystickRotationEnabled: true })
            BroadcastRotation(changeWeapon: false);
    }
}
