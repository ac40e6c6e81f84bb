using Game.Match.Input;
using Game.Match.Inventory;

namespace Game.Match.Tests.Inventory;

/// <summary>An input controller that reports a refusal when the test wants it.</summary>
[Reusable]
public sealed partial class Buttons : GameInputController
{
    public void Refuse(InventorySlotType slot, NetworkErrorType error) => RaiseSlotError(slot, error);
}
