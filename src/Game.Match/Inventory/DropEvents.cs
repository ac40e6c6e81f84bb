using Game.Platform.Events;

namespace Game.Match.Inventory;

/// <summary>Through these the match's screen hears that something was taken from a pocket of the player whom it shows.</summary>
public sealed partial class DropEvents : DataAsset
{
    [Field] private Dictionary<InventorySlotType, ScriptableEvent> _events = [];

    /// <summary>None for what nobody can take unnoticed.</summary>
    public ScriptableEvent? Find(InventorySlotType slot) => _events.GetValueOrDefault(slot);
}
