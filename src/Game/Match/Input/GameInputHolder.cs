using System.Numerics;
using Engine;
using Engine.Network;
using Game.Match.Core;

namespace Game.Match.Input;

/// <summary>Turns what the local player's controls do into inputs.</summary>
public sealed class GameInputHolder : NetworkBehaviourHolder<GameInputController>
{
    /// <summary>The local player can act.</summary>
    public bool ValidateInput() => IsLocal && Runtime.Current.Get<NetworkClient>().IsConnected;

    /// <summary>Moves the player in a direction until it is given another one or stops.</summary>
    public void MoveInput(Vector2 direction)
    {
        if (ValidateInput())
            Behaviour!.MoveInputState = new MoveGameInput(direction, Tick + GameConstants.InputDelay);
    }

    public void StopMoveInput()
    {
        if (Behaviour.Exists())
            Behaviour.MoveInputState = null;
    }
}
