using Game.Match.Animals;

namespace Game.Match.Inventory;

/// <summary>The locks on a player's skills. Each slot knows which of them do not concern its skill.</summary>
[Reusable]
public sealed partial class SkillLockDataSync : LockDataSync
{
    private static readonly LockOrigin[] Waters = [LockOrigin.Water, LockOrigin.UnderWater];

    private readonly Dictionary<InventorySlotType, List<LockOrigin>> _immunityLockDictionary = [];

    /// <summary>Sets the origins that do not lock a slot; the first list is shared with the caller.</summary>
    /// <param name="append">Adds to the slot's list in place of replacing it.</param>
    public void UpdateSlotLockInfo(InventorySlotType slot, List<LockOrigin>? immunities, bool append)
    {
        if (immunities == null)
            return;

        if (!append || !_immunityLockDictionary.TryGetValue(slot, out var present))
        {
            _immunityLockDictionary[slot] = immunities;
            return;
        }

        foreach (var origin in immunities)
        {
            if (!present.Contains(origin))
                present.Add(origin);
        }
    }

    public void ClearSlot(InventorySlotType slot) => _immunityLockDictionary.Remove(slot);

    /// <summary>The origins that lock at a tick.</summary>
    public List<LockOrigin> GetLocks(int tick)
    {
        var origins = new List<LockOrigin>();
        foreach (var (origin, interval) in Locks)
        {
            if (interval.Holds(tick))
                origins.Add(origin);
        }

        return origins;
    }

    public bool IsSlotLockedOnTick(InventorySlotType slot, int tick)
    {
        var immunities = _immunityLockDictionary.GetValueOrDefault(slot);
        foreach (var (origin, interval) in Locks)
        {
            if (interval.Holds(tick) && immunities?.Contains(origin) != true)
                return true;
        }

        return false;
    }

    public bool IsLockedStunOnTick(InventorySlotType slot, int tick) => IsLockedBy(LockOriginExtension.GetStunLocks(), slot, tick);

    /// <summary>Water or somebody else keeps the owner from using a slot, and not only what he does himself.</summary>
    public bool IsForbiddenOnTick(InventorySlotType slot, int tick) => IsLockedBy(Waters, slot, tick) || IsLockedStunOnTick(slot, tick);

    private bool IsLockedBy(ReadOnlySpan<LockOrigin> origins, InventorySlotType slot, int tick)
    {
        var immunities = _immunityLockDictionary.GetValueOrDefault(slot);
        foreach (var origin in origins)
        {
            if (IsLockedOriginOnTick(origin, tick) && immunities?.Contains(origin) != true)
                return true;
        }

        return false;
    }

    /// <summary>True while the table holds the lock of any aimed skill, also one that has run out.</summary>
    public bool IsLockedByAimLock()
    {
        foreach (var origin in LockOriginExtension.GetAimLocks())
        {
            if (Locks.ContainsKey(origin))
                return true;
        }

        return false;
    }
}
