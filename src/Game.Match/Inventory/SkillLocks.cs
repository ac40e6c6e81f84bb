using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Locks the skills of an inventory, except those that are immune to the cause.</summary>
[Reusable]
internal sealed partial class SkillLocks(GameInventoryController inventory, SkillLockDataSync table)
{
    /// <summary>Duration of a lock that lasts until it is removed.</summary>
    public const int Endless = -1;

    /// <summary>Whether new locks have an effect.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>Whether the origin is an aim while the owner already aims.</summary>
    public bool IsSecondAim(LockOrigin origin) => origin.IsAimLocks() && table.IsLockedByAimLock();

    /// <summary>Locks all skills that are not immune to the origin. A second aim has no effect while another one lasts.</summary>
    /// <param name="origin">The cause of the lock.</param>
    /// <param name="ticksToLock">Duration in ticks. An existing lock of the same origin is never shortened.</param>
    /// <param name="tickAction">The tick of the action that causes the lock. An unlock by a later action takes precedence.</param>
    public void Lock(LockOrigin origin, int ticksToLock, int tickAction)
    {
        if (!IsEnabled || IsSecondAim(origin))
            return;

        var end = ticksToLock == Endless ? int.MaxValue : Math.Max(table.GetEndTick(origin), GameCore.Tick + ticksToLock);
        table.AddLock(origin, GameCore.Tick, Math.Max(GameCore.Tick + 1, end), tickAction);
    }

    /// <summary>Sets the immunities of a slot to those of its skill. From now on, table and skill share the list.</summary>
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
            // Players may use med-kits while they aim. The server decides this by the med-kit's own immunities.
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
