using Engine;
using Engine.Network;
using Game.Match.Characters;
using Game.Match.Core;

namespace Game.Match.Input;

/// <summary>Takes a player's inputs, runs them at once where the player is, and carries them to the server.</summary>
public partial class GameInputController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    /// <summary>On the owner's client, the server refused an input for a slot.</summary>
    public event Action<InventorySlotType, NetworkErrorType>? OnSlotError;

    /// <summary>What the player wants to go on doing; every tick makes a step of it until it is cleared.</summary>
    public MoveGameInput? MoveInputState { get; set; }

    /// <summary>The last step could be taken.</summary>
    public bool LastMoveValidated { get; private set; }

    public void FixedUpdateLoop()
    {
        if (!IsLocalPlayer)
            return;

        if (MoveInputState is { } wanted)
        {
            // Made in the last frame it would be for this very tick; a slow frame has several.
            LastMoveValidated = AddInputInBuffer(wanted with { InputTick = Tick + GameConstants.InputDelay - 1 });
        }

        SendInputsBuffer();
    }

    protected void RaiseSlotError(InventorySlotType slotType, NetworkErrorType error) => OnSlotError?.Invoke(slotType, error);
}
