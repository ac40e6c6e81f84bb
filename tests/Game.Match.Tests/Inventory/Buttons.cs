using Game.Match.Input;
using Game.Match.Inventory;

namespace Game.Match.Tests.Inventory;

/// <summary>An input that the server refuses when the test says so.</summary>
[Reusable]
public sealed partial class Buttons : GameInputController
{
    public void Refuse(InventorySlotType slot, NetworkErrorType error) => RaiseSlotError(slot, error);
}
