using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;

namespace Game.Match.Input;

/// <summary>Spends the use of a weapon that is not ready yet, and fires it once it is.</summary>
public sealed class BufferInputSystem(
    GameInputController inputController, GameInventoryController inventory, BufferInput input, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    /// <summary>The longest cooldown; a client could also ask for more ticks than there are.</summary>
    private const int LongestWait = 40 * GameConstants.TicksPerSecond;

    private BufferController? _bufferController;

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return input.ShootDir != Vector2.Zero && input.WaitTime is > 0 and <= LongestWait && inventory.CanAimSkill(input.SlotType, input.WaitTime, ignoreLocked: true);
    }

    public override void PreExecute()
    {
        inventory.AddBufferedTimeToSlot(input.SlotType, input.WaitTime);
        inventory.UseSkillInSlot(input.SlotType, input.Tick);
    }

    public override void ExecuteLogic()
    {
        _bufferController = _sceneObject.AddComponent<BufferController>();
        _bufferController.SetupBuffer(input.WaitTime, Release);
        inventory.OnBufferModeForcedUnlocked += OnBufferModeForcedUnlocked;
    }

    private void OnBufferModeForcedUnlocked()
    {
        inventory.OnBufferModeForcedUnlocked -= OnBufferModeForcedUnlocked;
        if (_bufferController.Exists())
            _bufferController.ForceRelease();
    }

    private void Release()
    {
        inventory.OnBufferModeForcedUnlocked -= OnBufferModeForcedUnlocked;
        if (!_sceneObject.Exists() || inventory.GetSkillInSlot(input.SlotType) is not { } skill)
            return;

        var style = inventory.GetWeaponStyle(skill.Category);
        if (IsClient && CreateHideInput(style) is { } hide)
            inputController.AddInput(hide, sendToServer: true, serverValidation: false);

        // The server fires its own copy.
        inputController.AddInput(CreateShootInput(style), sendToServer: IsServer, serverValidation: false);
        if (IsServer)
            inventory.RemoveBufferedTimeFromSlot(input.SlotType);
    }

    private GameInput? CreateHideInput(SkillCategory style) => style switch
    {
        SkillCategory.MachineGun => null,
        SkillCategory.Spear => new AimHideDynamicGameInput(input.SlotType, cancelled: false, tickToHide: 0),
        _ => new AimHideGameInput(0),
    };

    private GameInput CreateShootInput(SkillCategory style) => style == SkillCategory.MachineGun
        ? new AimShootCancelGameInput(input.SlotType, input.ShootDir, canceled: false, delayToHide: 0, buffered: true)
        : new ShootGameInput(input.Tick + input.WaitTime, input.ShootDir, input.SlotType, (short)input.ShootDelay, buffered: true);
}
