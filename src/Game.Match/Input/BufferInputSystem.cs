using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Input;

/// <summary>Buffers a shot: spends the use of a weapon that is not ready yet, and fires it as soon as it is.</summary>
[CarriesOut(InputType.Buffer)]
public sealed partial class BufferInputSystem : SkillUseGameInputSystem<BufferInput>
{
    [Dependency] private static partial GameInputSystemReserve Reserve { get; }

    /// <summary>
    /// Ticks by which a client's wait may exceed the cooldown as the server knows it. Covers the latency, with a margin.
    /// </summary>
    private const int MostTicksLonger = 20;

    private BufferController? _bufferController;
    private Action? _release;
    private Action? _onForcedUnlock;
    private int _readyTick;
    private bool _isHeldBack;

    public override bool OutlivesExecution => _isHeldBack;

    private bool IsPlausible => Input.WaitTime > 0 && Input.WaitTime <= Math.Max(Inventory.RemainingTimeToUseSkill(Input.SlotType), 0) + MostTicksLonger;

    /// <summary>Whether another shot of the weapon is buffered already.</summary>
    private bool IsWaiting => Inventory.BufferMode.DelayOf(Input.SlotType) > 0;

    private GameInputController Inputs => PlayerObject.GetComponent<GameInputController>()!;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return Input.SlotType.IsWeapon() && Input.ShootDir != Vector2.Zero && IsPlausible && !IsWaiting && Inventory.CanAimSkill(Input.SlotType, Input.WaitTime, ignoreLocked: true);
    }

    /// <summary>Always valid for an existing player. Whether the player can shoot is checked when the weapon is ready.</summary>
    public override bool Validate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return PlayerObject.Exists();
    }

    public override void PreExecute()
    {
        _readyTick = Inventory.CheckForCharges(Input.SlotType) > 0 ? Tick : Inventory.GetSkillInSlot(Input.SlotType)!.RemainingTimeFromLastUse;
        Inventory.AddBufferedTimeToSlot(Input.SlotType, Input.WaitTime);
        Inventory.Uses.SpendComing(Input.SlotType, Input.Tick);
    }

    public override void ExecuteLogic()
    {
        _bufferController = PlayerObject.AddComponent<BufferController>();
        _bufferController.SetupBuffer(Input.WaitTime, _release ??= Release);
        Inventory.OnBufferModeForcedUnlocked += _onForcedUnlock ??= OnBufferModeForcedUnlocked;
        _isHeldBack = true;
    }

    public override void Setup(BufferInput input)
    {
        base.Setup(input);
        (_bufferController, _readyTick, _isHeldBack) = (null, 0, false);
    }

    private void OnBufferModeForcedUnlocked()
    {
        Inventory.OnBufferModeForcedUnlocked -= _onForcedUnlock;
        if (_bufferController.Exists())
            _bufferController.ReleaseFrom(_readyTick);
    }

    private void Release()
    {
        Inventory.OnBufferModeForcedUnlocked -= _onForcedUnlock;
        if (PlayerObject.Exists())
            Fire();

        _isHeldBack = false;
        Reserve.Keep(this);
    }

    private void Fire()
    {
        Inventory.RemoveBufferedTimeFromSlot(Input.SlotType);
        if (!IsStillAble)
        {
            Fail();
            return;
        }

        var style = Inventory.GetWeaponStyle(Inventory.GetSkillInSlot(Input.SlotType)!.Category);
        if (IsClient && style == SkillCategory.Spear)
            Inputs.AddInputInBuffer(new AimHideDynamicGameInput(Input.SlotType, Cancelled: false, TickToHide: 0), sendToServer: true);
        else if (IsClient && style != SkillCategory.MachineGun)
            Inputs.AddInputInBuffer(new AimHideGameInput(0), sendToServer: true);

        // The server fires its own copy of the buffered shot, so the client does not send it.
        if (style == SkillCategory.MachineGun)
            Inputs.AddInput(new AimShootCancelGameInput(Input.SlotType, Input.ShootDir, buffered: true), sendToServer: IsServer, serverValidation: false);
        else
            Inputs.AddInput(new ShootGameInput(Input.SlotType, Input.Tick + Input.WaitTime, (short)Input.ShootDelay, Input.Stick, Buffered: true), sendToServer: IsServer, serverValidation: false);
    }
}
