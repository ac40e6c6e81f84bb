using Game.Match.Simulation;

namespace Game.Match.Inventory;

/// <remarks>After an attack that runs on, skills wait a while; what the player wants meanwhile is kept by the inputs.</remarks>
public partial class GameInventoryController
{
    private readonly int[] _bufferedTicks = new int[(int)InventorySlotType.FourthWeapon + 1];
    private int _inventoryInBufferMode;
    private int _inventoryInBufferModeTime;

    /// <summary>Called once when the wait is cut short.</summary>
    public Action? OnBufferModeForcedUnlocked { get; set; }

    public bool IsInventoryInBufferMode => _inventoryInBufferMode > 0;

    /// <summary>Lets skills wait; a wait that is already longer stays.</summary>
    public void SetInventoryToBufferMode(int ticksToUnlock)
    {
        var end = Tick + ticksToUnlock;
        if (!GameCore.IsClient && _latencyController.Exists())
            end -= _latencyController.LerpTicks;

        _inventoryInBufferMode = 1;
        _inventoryInBufferModeTime = Math.Max(_inventoryInBufferModeTime, end);
    }

    public void ForceUnlockBufferMode()
    {
        _inventoryInBufferMode = 0;
        _inventoryInBufferModeTime = 0;
        var callback = OnBufferModeForcedUnlocked;
        OnBufferModeForcedUnlocked = null;
        callback?.Invoke();
    }

    /// <summary>Makes a weapon ready later than its cooldown says. Other slots do not wait.</summary>
    public void AddBufferedTimeToSlot(InventorySlotType slotType, int time)
    {
        if (slotType.IsWeapon())
            _bufferedTicks[(int)slotType] = time;
    }

    public bool HasBufferedTime(InventorySlotType slotType) => _bufferedTicks[(int)slotType] > 0;

    public void RemoveBufferedTimeFromSlot(InventorySlotType slotType) => AddBufferedTimeToSlot(slotType, 0);

    private void UpdateBufferMode()
    {
        if (_inventoryInBufferModeTime < 1 || Tick < _inventoryInBufferModeTime)
            return;

        _inventoryInBufferModeTime = 0;
        _inventoryInBufferMode--;
    }
}
