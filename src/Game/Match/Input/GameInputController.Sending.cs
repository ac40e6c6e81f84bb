using Engine;
using Engine.Network;
using Game.Match.Core;
using Game.Match.Health;

namespace Game.Match.Input;

/// <remarks>The inputs of a tick travel together, so that the server hears of them in their order.</remarks>
public partial class GameInputController
{
    /// <summary>More than there can be steps waiting for their turn.</summary>
    private const int MoveSystems = 64;

    private readonly MoveGameInputSystem?[] _moveSystems = new MoveGameInputSystem?[MoveSystems];
    private readonly NetworkWriter _inputsBuffer = new();
    private readonly NetworkReader _received = new();

    /// <summary>On the server, hands a client's inputs to the character that it plays.</summary>
    public static void Receive(NetworkConnection connection, GameInputsMsg message)
    {
        if (connection.Player.Exists() && connection.Player.GetComponent<GameInputController>() is { } controller)
            controller.OnReceiveInputs(message);
    }

    public void OnReceiveInputs(GameInputsMsg message)
    {
        if (!IsServer)
            return;

        _received.Reset(message.InputsByteArray);
        while (_received.Remaining > 0)
        {
            var type = (InputType)_received.ReadByte();
            if (type != InputType.Move)
                throw new WireException($"There is no input of kind {type}.");

            TryQueue(MoveGameInput.Read(_received));
        }
    }

    private bool AddInputInBuffer(MoveGameInput move)
    {
        if (!TryQueue(move))
            return false;

        _inputsBuffer.WriteByte((byte)InputType.Move);
        move.Write(_inputsBuffer);
        return true;
    }

    private void SendInputsBuffer()
    {
        if (_inputsBuffer.Length > 0 && !IsServer)
            Runtime.Current.Get<NetworkClient>().Send(new GameInputsMsg(_inputsBuffer.WrittenSegment));

        _inputsBuffer.Clear();
    }

    private bool TryQueue(MoveGameInput move)
    {
        // A step's system is free again long before the step with the same place in the ring is made.
        ref var system = ref _moveSystems[move.InputTick & (MoveSystems - 1)];
        system ??= new MoveGameInputSystem(GetComponent<HealthController>(), GetComponent<MovementController>()!, SceneObject, NetId)
        {
            IsClient = GameCore.IsClient,
            IsServer = GameCore.IsServer,
        };
        var before = system.Move;
        system.Move = move;
        if (system.PreValidate(out _))
        {
            GameCore.Instance!.GameInputProcessor.AddSystem(system);
            return true;
        }

        system.Move = before;
        return false;
    }
}
