using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Inventory;

/// <summary>Delays all skills while a long attack runs. Inputs that arrive meanwhile are buffered.</summary>
[Reusable]
internal sealed partial class SkillBufferMode
{
    private readonly int[] _bufferedTicks = new int[(int)InventorySlotType.FourthWeapon + 1];
    private int _level;

    /// <summary>Called once when the delay is ended early.</summary>
    public Action? OnForcedUnlock { get; set; }

    public bool IsActive => _level > 0;

    /// <summary>The tick at which the delay ends; 0 without one.</summary>
    public int EndTick { get; private set; }

    /// <summary>Starts a delay. A longer one that is already active stays.</summary>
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

    /// <summary>Makes a weapon ready later than its cooldown says. Has no effect on other slots.</summary>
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
