namespace Game.Match.Inventory;

/// <summary>A component that shortens its owner's cooldowns.</summary>
public interface ICooldownModifier
{
    /// <summary>The share by which the cooldown after a use is shortened. The id tells the uses of a slot apart.</summary>
    float GetCooldownReduction(InventorySlotType slot, int id);

    /// <summary>Returns the shortened cooldown in ticks.</summary>
    float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown);
}
