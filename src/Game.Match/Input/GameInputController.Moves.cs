using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <remarks>
/// The inputs of a tick travel together, so that the server hears of them in their order. After a loss that takes as
/// long as sending them again, and a character whose steps come late stumbles for everybody. So the newest step also
/// travels by itself, unreliably; whichever comes first counts. Nothing but steps may be repeated like this.
/// </remarks>
public partial class GameInputController
{
    /// <summary>More than there can be steps waiting for their turn.</summary>
    private const int MoveSystems = 64;

    /// <summary>With how many frames a step leaves by itself: with that of its tick, and with the next in case that one got lost.</summary>
    private const int FramesRepeated = 2;

    private readonly MoveGameInputSystem?[] _moveSystems = new MoveGameInputSystem?[MoveSystems];
    private readonly NetworkWriter _inputsBuffer = new();
    private readonly NetworkWriter _newestMove = new();
    private readonly NetworkReader _received = new() { FiniteOnly = true };
    private int _repeatsLeft;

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
            if (type == InputType.Move)
                TryQueue(MoveGameInput.Read(_received));
            else
                Receive(GameInput.Deserialize(type, _received));
        }
    }

    public void UpdateLoop()
    {
        if (_repeatsLeft == 0)
            return;

        _repeatsLeft--;
        Send(_newestMove, channel: 1);
    }

    private bool AddMove(MoveGameInput move)
    {
        if (!TryQueue(move))
            return false;

        _newestMove.Clear();
        _newestMove.WriteByte((byte)InputType.Move);
        move.Write(_newestMove);
        _repeatsLeft = FramesRepeated;
        _inputsBuffer.WriteBytes(_newestMove.Written);
        return true;
    }

    private void SendInputsBuffer()
    {
        if (_inputsBuffer.Length > 0)
            Send(_inputsBuffer, channel: 0);

        _inputsBuffer.Clear();
    }

    private void Send(NetworkWriter inputs, int channel)
    {
        if (!IsServer)
            NetworkClient.Send(new GameInputsMsg(inputs.WrittenSegment), channel);
    }

    /// <summary>Some specials steer by the steps that their player takes.</summary>
    private MoveGameInputSystem CreateMoveSystem()
    {
        var special = GetComponent<GameInventoryController>() is { } inventory ? inventory.GetSkillInSlot(InventorySlotType.Special) : null;
        var system = special == null ? null : Classes.With<MovesAttribute>().Find(special.SubCategory)?.Create();
        system ??= new MoveGameInputSystem();
        (system.PlayerObject, system.PlayerNetId) = (SceneObject, NetId);
        return system;
    }

    private bool TryQueue(MoveGameInput move)
    {
        // A step's system is free again long before the step with the same place in the ring is made.
        ref var system = ref _moveSystems[move.InputTick & (MoveSystems - 1)];
        system ??= CreateMoveSystem();
        if (system.Move.InputTick == move.InputTick)
            return false;

        var before = system.Move;
        system.Move = move;
        if (system.PreValidate(out _))
        {
            Core.GameInputProcessor.AddSystem(system);
            return true;
        }

        system.Move = before;
        return false;
    }
}
