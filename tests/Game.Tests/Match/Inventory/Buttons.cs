using Game.Match.Characters;
using Game.Match.Input;

namespace Game.Tests.Match.Inventory;

/// <summary>An input that the server refuses when the test says so.</summary>
public sealed partial class Buttons : GameInputController
{
    public void Refuse(InventorySlotType slot, NetworkErrorType error) => RaiseSlotError(slot, error);
}
