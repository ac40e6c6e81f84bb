using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Inventory;

/// <summary>Lets skills wait a while after an attack that runs on; what the player wants meanwhile is kept by the inputs.</summary>
[Reusable]
internal sealed partial class SkillBufferMode
{
    private readonly int[] _bufferedTicks = new int[(int)InventorySlotType.FourthWeapon + 1];
    private int _level;

    /// <summary>Called once when the wait is cut short.</summary>
    public Action? OnForcedUnlock { get; set; }

    public bool IsActive => _level > 0;

    /// <summary>When the wait is over; 0 while there is none.</summary>
    public int EndTick { get; private set; }

    /// <summary>Lets skills wait; a wait that is already longer stays.</summary>
    public void Begin(int ticksToUnlock, PlayerLatencyController? latency)
    {
        var end = GameCore.Tick + ticksToUnlock;
        if (!GameCore.IsClient && latency.Exists())
            end -= latency.LerpTicks;

        _level = 1;
        EndTick = Math.Max(EndTick, end);
    }

    public void End()
    {
        _level = 0;
        EndTick = 0;
        var callback = OnForcedUnlock;
        OnForcedUnlock = null;
        callback?.Invoke();
    }

    /// <summary>Makes a weapon ready later than its cooldown says. Other slots do not wait.</summary>
    public void DelaySlot(InventorySlotType slotType, int time)
    {
        if (slotType.IsWeapon())
            _bufferedTicks[(int)slotType] = time;
    }

    public int DelayOf(InventorySlotType slotType) => _bufferedTicks[(int)slotType];

    public void BeginTick()
    {
        if (EndTick < 1 || GameCore.Tick < EndTick)
            return;

        EndTick = 0;
        _level--;
    }
}
