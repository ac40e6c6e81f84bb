using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Keeps the owner of an inventory from using skills, except for those that are immune to the cause.</summary>
[Reusable]
internal sealed partial class SkillLocks(GameInventoryController inventory, SkillLockDataSync table)
{
    /// <summary>For a lock that lasts until it is removed.</summary>
    public const int Endless = -1;

    /// <summary>Whether new locks have an effect.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>The origin stands for an aim, and the owner already aims.</summary>
    public bool IsSecondAim(LockOrigin origin) => origin.IsAimLocks() && table.IsLockedByAimLock();

    /// <summary>Locks all skills that are not immune to the origin. A second aim waits for the end of the first.</summary>
    /// <param name="origin">Why.</param>
    /// <param name="ticksToLock">How long; never shorter than the origin's present lock.</param>
    /// <param name="tickAction">The tick of the action that asks for it; a later unlock outweighs it.</param>
    public void Lock(LockOrigin origin, int ticksToLock, int tickAction)
    {
        if (!IsEnabled || IsSecondAim(origin))
            return;

        var end = ticksToLock == Endless ? int.MaxValue : Math.Max(table.GetEndTick(origin), GameCore.Tick + ticksToLock);
        table.AddLock(origin, GameCore.Tick, Math.Max(GameCore.Tick + 1, end), tickAction);
    }

    /// <summary>Tells the table what the skill in a slot is immune to. Both share the list from here on.</summary>
    public void Register(InventorySlotType slot, SkillProfile? skill)
    {
        if (skill == null)
        {
            table.ClearSlot(slot);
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

        table.UpdateSlotLockInfo(slot, skill.LockOriginImmunities, append: isMedKit);
    }

    private void AddOwnImmunities(InventorySlotType slot, SkillProfile skill)
    {
        var behaviour = slot.IsWeapon() ? inventory.GetWeaponSkillBehaviour(slot) : null;
        if (behaviour.Exists())
            skill.SetLocks(behaviour.LockOriginImmunities);

        foreach (var origin in inventory.GetLockImmunities(slot))
            skill.AddLockOriginImmunity(origin);

        skill.AddLockOriginImmunity(slot.ToAimLockOrigin());
    }
}
