using Engine.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    private const int Endless = -1;

    [Sync] private readonly SkillLockDataSync _lockData = new();

    [Field] private List<LockOrigin> _consumablesLockOriginImmunities = [];
    [Field] private List<LockOrigin> _weaponsLockOriginImmunities = [];
    [Field] private List<LockOrigin> _specialLockOriginImmunities = [];

    private bool _canLockInventory = true;

    /// <summary>Something locks now, whether or not it concerns a skill that the owner has.</summary>
    public bool IsInventoryLocked => _lockData.IsLocked;

    /// <summary>Keeps the owner from using skills that are not immune to the origin. A second aim waits for the end of the first.</summary>
    /// <param name="origin">Why.</param>
    /// <param name="ticksToLock">How long, -1 until unlocked; never shorter than the origin's present lock.</param>
    /// <param name="tickAction">The tick of the action that asks for it; a later unlock outweighs it.</param>
    public void LockInventory(LockOrigin origin, int ticksToLock, int tickAction)
    {
        if (!_canLockInventory || InventoryIsLockByAimLock(origin))
            return;

        var end = ticksToLock == Endless ? int.MaxValue : Math.Max(_lockData.GetEndTick(origin), Tick + ticksToLock);
        _lockData.AddLock(origin, Tick, Math.Max(Tick + 1, end), tickAction);
    }

    public void UnlockInventory(LockOrigin origin, int tickAction) => _lockData.RemoveLock(origin, tickAction);

    public void RemoveAllInventoryLocks() => _lockData.RemoveAllLocks();

    /// <summary>The origin stands for an aim, and the owner already aims.</summary>
    public bool InventoryIsLockByAimLock(LockOrigin origin) => origin.IsAimLocks() && _lockData.IsLockedByAimLock();

    /// <summary>Whether new locks have an effect.</summary>
    public void SetCanLockInventory(bool canLock) => _canLockInventory = canLock;

    public bool IsSlotLocked(InventorySlotType slot) => IsSlotLocked(slot, Tick);

    public bool IsSlotLocked(InventorySlotType slot, int tick) => _lockData.IsSlotLockedOnTick(slot, tick);

    /// <summary>The owner is helpless, and the slot's skill does not help.</summary>
    public bool IsLockedStunOnTick(InventorySlotType slot) => _lockData.IsLockedStunOnTick(slot, Tick);

    public bool IsHealSkillLocked(int tick) => IsSlotLocked(InventorySlotType.FirstMedKit, tick) && IsSlotLocked(InventorySlotType.SecondMedKit, tick);

    /// <summary>True when any weapon slot is locked.</summary>
    public bool AreWeaponSkillsLocked(int tick)
    {
        foreach (var slot in WeaponSlots)
        {
            if (IsSlotLocked(slot, tick))
                return true;
        }

        return false;
    }

    /// <summary>True when any slot for consumables is locked.</summary>
    public bool IsConsumableSkillLocked(int tick) =>
        IsSlotLocked(InventorySlotType.FirstConsumable, tick)
        || IsSlotLocked(InventorySlotType.SecondConsumable, tick)
        || IsSlotLocked(InventorySlotType.ThirdConsumable, tick);

    /// <summary>Lets the owner use its weapons and its special in spite of an origin.</summary>
    public void AddLockOriginImmunityToAllSkills(LockOrigin newLock)
    {
        foreach (var slot in WeaponSlots)
            GetSkillInSlot(slot)?.AddLockOriginImmunity(newLock);

        GetSkillInSlot(InventorySlotType.Special)?.AddLockOriginImmunity(newLock);
    }

    public void RemoveLockOriginImmunityFromAllSkills(LockOrigin oldLock)
    {
        // A weapon may be gone since, but its slot is still immune.
        foreach (var slot in WeaponSlots)
        {
            var behaviour = GetWeaponSkillBehaviour(slot);
            if (behaviour.Exists())
                behaviour.LockOriginImmunities.Remove(oldLock);
        }

        GetSkillInSlot(InventorySlotType.Special)?.RemoveLockOriginImmunity(oldLock);
    }

    public virtual void StartSwimming() => LockInventory(LockOrigin.Water, Endless, int.MaxValue);

    public virtual void StopSwimming() => UnlockInventory(LockOrigin.Water, 0);

    public virtual void StartUnderWater() => LockInventory(LockOrigin.UnderWater, Endless, int.MaxValue);

    public virtual void StopUnderWater(bool isGoingToGround) => UnlockInventory(LockOrigin.UnderWater, 0);

    /// <summary>Tells the lock table what the skill in a slot is immune to. Both share the list from here on.</summary>
    private void UpdateLocksInfo(InventorySlotType slot, SkillProfile? skill)
    {
        if (skill == null)
        {
            _lockData.ClearSlot(slot);
            return;
        }

        var isMedKit = slot is InventorySlotType.FirstMedKit or InventorySlotType.SecondMedKit;
        if (!isMedKit)
        {
            AddOwnImmunities(slot, skill);
        }
        else if (GameCore.IsClient)
        {
            // Players drink while they aim; the server decides by the med-kit itself.
            foreach (var origin in LockOriginExtension.GetAimLocks())
                skill.AddLockOriginImmunity(origin);
        }

        _lockData.UpdateSlotLockInfo(slot, skill.LockOriginImmunities, append: isMedKit);
    }

    private void AddOwnImmunities(InventorySlotType slot, SkillProfile skill)
    {
        var ofSlot = slot == InventorySlotType.Special ? _specialLockOriginImmunities : _consumablesLockOriginImmunities;
        if (slot.IsWeapon())
        {
            ofSlot = _weaponsLockOriginImmunities;
            var behaviour = GetWeaponSkillBehaviour(slot);
            if (behaviour.Exists())
                skill.SetLocks(behaviour.LockOriginImmunities);
        }

        foreach (var origin in ofSlot)
            skill.AddLockOriginImmunity(origin);

        skill.AddLockOriginImmunity(slot.ToAimLockOrigin());
    }
}
