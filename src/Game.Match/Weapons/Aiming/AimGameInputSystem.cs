using Game.Match.Input;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Turns a character to where its player aims a weapon.</summary>
[CarriesOut(InputType.Aim)]
public class AimGameInputSystem : GameInputSystem<AimGameInput>
{
    public override bool RunOnClientExecutor => true;

    /// <summary>What is aimed; none when the slot has been emptied since.</summary>
    protected SkillProfile? Skill => Inventory.GetSkillInSlot(Input.SlotType);

    public override void ExecuteLogic()
    {
        if (!IsServer)
            return;

        Inventory.UpdateLastWeapon(Input.SlotType);
        BroadcastRotation(changeWeapon: false);
    }

    public override void ExecutePosNotify() => BroadcastRotation(changeWeapon: true);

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
