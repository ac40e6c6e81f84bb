using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Turns a character in the direction in which its player aims a weapon.</summary>
[CarriesOut(InputType.Aim)]
public class AimGameInputSystem : GameInputSystem<AimGameInput>
{
    public override bool RunOnClientExecutor => true;

    public override bool IsOnlyForViewers => true;

    /// <summary>The aimed skill; null when the slot has been emptied meanwhile.</summary>
    protected SkillProfile? Skill => Inventory.GetSkillInSlot(Input.SlotType);

    public override void ExecuteLogic()
    {
        if (!IsServer || Skill == null)
            return;

        Inventory.UpdateLastWeapon(Input.SlotType);
        BroadcastRotation(changeWeapon: false);
    }

    public override void ExecutePosNotify()
    {
        BroadcastRotation(changeWeapon: true);
        ShowHint(CreateHintSkill);
    }

    /// <summary>Shows the hint for a skill, to the player who aims only.</summary>
    /// <param name="describe">Returns the skill with the values of this moment.</param>
    protected void ShowHint(Func<SkillProfile, SkillProfile> describe)
    {
        if (!Inventory.IsLocalPlayer || Skill is not { } skill)
            return;

        var properties = DescribeAim(skill, Input.CanUse && Inventory.CanUseSkill(Input.SlotType));
        properties.Readiness = 1 - Inventory.GetCooldownTimePercentLeft(Input.SlotType);
        foreach (var hint in PlayerObject.Each<IHintWeapon>())
            hint.ShowHint(describe(skill), properties);
    }

    protected virtual SkillHintProperties DescribeAim(SkillProfile skill, bool canUse) =>
        new(Input.AimDir, Input.IsCancelling, canUse, Inventory.GetWeaponStyle(skill.Category), isBlinking: PlayerObject.GetComponent<IShootModifier>() is { IsAimDrifting: true });

    /// <summary>Copies the skill with the player's additional range, so that the hint shows it, too.</summary>
    protected SkillProfile CreateHintSkill(SkillProfile skill)
    {
        if (Inventory.RangeWeaponModifier <= 0 || !skill.SkillData.TryGet(NetworkDataType.Range, out float range))
            return skill;

        var copy = new SkillProfile(skill.GetProfileData());
        copy.SkillData.Set(range + Inventory.RangeWeaponModifier, NetworkDataType.Range);
        return copy;
    }

    protected void BroadcastRotation(bool changeWeapon)
    {
        if (Skill is not { } skill)
            return;

        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
        {
            aimed.UpdateAimRotation(skill, Input.AimDir, Input.IsCancelling);
            if (changeWeapon)
                aimed.UpdateWeapon(Input.SlotType, skill, forceCreate: false);
        }
    }
}
