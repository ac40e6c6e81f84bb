using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Input;

/// <summary>Spends the use of a weapon that is not ready yet, and fires it once it is.</summary>
[CarriesOut(InputType.Buffer)]
public sealed class BufferInputSystem : GameInputSystem<BufferInput>
{
    /// <summary>By how much a wait may be longer than the cooldown, as the server sees it: for the way there, and to be sure.</summary>
    private const int MostTicksLonger = 20;

    private BufferController? _bufferController;

    public override bool OutlivesExecution => true;

    private bool IsPlausible => Input.WaitTime > 0 && Input.WaitTime <= Math.Max(Inventory.RemainingTimeToUseSkill(Input.SlotType), 0) + MostTicksLonger;

    /// <summary>The weapon's next use is already ordered.</summary>
    private bool IsWaiting => Inventory.HasBufferedTime(Input.SlotType);

    private GameInputController Inputs => PlayerObject.GetComponent<GameInputController>()!;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return Input.SlotType.IsWeapon() && Input.ShootDir != Vector2.Zero && IsPlausible && !IsWaiting && Inventory.CanAimSkill(Input.SlotType, Input.WaitTime, ignoreLocked: true);
    }

    public override void PreExecute()
    {
        Inventory.AddBufferedTimeToSlot(Input.SlotType, Input.WaitTime);
        Inventory.UseComingSkillInSlot(Input.SlotType, Input.Tick);
    }

    public override void ExecuteLogic()
    {
        _bufferController = PlayerObject.AddComponent<BufferController>();
        _bufferController.SetupBuffer(Input.WaitTime, Release);
        Inventory.OnBufferModeForcedUnlocked += OnBufferModeForcedUnlocked;
    }

    private void OnBufferModeForcedUnlocked()
    {
        Inventory.OnBufferModeForcedUnlocked -= OnBufferModeForcedUnlocked;
        if (_bufferController.Exists())
            _bufferController.ForceRelease();
    }

    private void Release()
    {
        Inventory.OnBufferModeForcedUnlocked -= OnBufferModeForcedUnlocked;
        if (!PlayerObject.Exists())
            return;

        Inventory.RemoveBufferedTimeFromSlot(Input.SlotType);
        if (Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        var style = Inventory.GetWeaponStyle(skill.Category);
        if (IsClient && style == SkillCategory.Spear)
            Inputs.AddInput(new AimHideDynamicGameInput(Input.SlotType, Cancelled: false, TickToHide: 0), sendToServer: true, serverValidation: false);
        else if (IsClient && style != SkillCategory.MachineGun)
            Inputs.AddInput(new AimHideGameInput(0), sendToServer: true, serverValidation: false);

        // The server fires its own copy.
        if (style == SkillCategory.MachineGun)
            Inputs.AddInput(new AimShootCancelGameInput(Input.SlotType, Input.ShootDir, buffered: true), sendToServer: IsServer, serverValidation: false);
        else
            Inputs.AddInput(new ShootGameInput(Input.SlotType, Input.Tick + Input.WaitTime, (short)Input.ShootDelay, Input.Stick, Buffered: true), sendToServer: IsServer, serverValidation: false);
    }
}
