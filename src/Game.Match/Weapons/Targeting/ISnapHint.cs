using Game.Match.Inventory;

namespace Game.Match.Weapons;

/// <summary>Shows its player the target that a skill would choose.</summary>
public interface ISnapHint
{
    void OnTargetChange(SceneObject target, SceneObject origin, InventorySlotType slot);

    void OnHintReset(InventorySlotType slot);
}
