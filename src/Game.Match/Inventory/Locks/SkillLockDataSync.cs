using Game.Match.Animals;

namespace Game.Match.Inventory;

/// <summary>The locks on a player's skills, with the immunities of each slot.</summary>
[Reusable]
public sealed partial class SkillLockDataSync : LockDataSync
{
    /// <summary>Besides stuns, what prevents a player from using skills without being his own action: water, perfume, a kiss, and a jet of water.</summary>
    private static readonly LockOrigin[] Hindrances = [LockOrigin.Water, LockOrigin.UnderWater, LockOrigin.PheromoneEssence, LockOrigin.LittleKissSpecial, LockOrigin.WideRangeSpecial];

    private readonly Dictionary<InventorySlotType, List<LockOrigin>> _immunityLockDictionary = [];

    /// <summary>Sets the origins to which a slot is immune. The table keeps the caller's list, not a copy, unless it appends.</summary>
    /// <param name="append">Whether to add to the slot's list, not replace it.</param>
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

    /// <summary>The origins whose locks are active in a tick.</summary>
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

    /// <summary>Whether the terrain or somebody else prevents the use of a slot. The owner's own actions do not count.</summary>
    public bool IsForbiddenOnTick(InventorySlotType slot, int tick) => IsLockedBy(Hindrances, slot, tick) || IsLockedStunOnTick(slot, tick);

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

    /// <summary>Whether the table contains the lock of any aimed skill, even an expired one.</summary>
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
