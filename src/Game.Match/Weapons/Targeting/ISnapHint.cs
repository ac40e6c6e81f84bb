using Game.Match.Inventory;

namespace Game.Match.Weapons;

/// <summary>Shows its player whom a skill would take.</summary>
public interface ISnapHint
{
    void OnTargetChange(SceneObject target, SceneObject origin, InventorySlotType slot);

    void OnHintReset(InventorySlotType slot);
}
