using Game.Platform.Events;

namespace Game.Match.Inventory;

/// <summary>The events that notify the match's screen when a skill was stolen from the player that it shows.</summary>
public sealed partial class DropEvents : DataAsset
{
    [Field] private Dictionary<InventorySlotType, ScriptableEvent> _events = [];

    /// <summary>The event of a slot; null for slots from which nothing can be stolen.</summary>
    public ScriptableEvent? Find(InventorySlotType slot) => _events.GetValueOrDefault(slot);
}
