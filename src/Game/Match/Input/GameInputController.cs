using Game.Match.Characters;
using Game.Match.Core;

namespace Game.Match.Input;

/// <summary>Takes what a player does to the server and into the match.</summary>
public abstract class GameInputController : GameNetworkBehaviour
{
    /// <summary>On the owner's client, the server refused an input for a slot.</summary>
    public event Action<InventorySlotType, NetworkErrorType>? OnSlotError;

    protected void RaiseSlotError(InventorySlotType slotType, NetworkErrorType error) => OnSlotError?.Invoke(slotType, error);
}
