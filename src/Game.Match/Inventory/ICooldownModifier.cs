namespace Game.Match.Inventory;

/// <summary>A component that shortens its owner's cooldowns.</summary>
public interface ICooldownModifier
{
    /// <summary>The share that the use of this number is spared.</summary>
    float GetCooldownReduction(InventorySlotType slot, int id);

    /// <summary>What is left of a cooldown, in ticks.</summary>
    float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown);
}
