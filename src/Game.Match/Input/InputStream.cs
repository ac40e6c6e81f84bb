using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Sends a player's steps to the server, together with the inputs that must keep their place among them.</summary>
/// <remarks>
/// The inputs of a tick travel in one reliable message, so that the server receives them in order. After a packet loss this takes
/// a resend, and a character whose steps come late stumbles on all screens. So the newest step is also sent alone, unreliably, and
/// the copy that arrives first counts. Only steps may be repeated like this, as they are idempotent.
/// </remarks>
[Reusable]
internal sealed partial class InputStream(GameInputController player)
{
    /// <summary>Size of the ring of steps, larger than the number of steps that can wait for their tick.</summary>
    private const int MoveSystemCount = 64;

    /// <summary>How often a step is sent alone: with its tick, and once more in case the first packet is lost.</summary>
    private const int TimesSent = 2;

    /// <summary>Seconds between the two packets, as a loss often affects several packets in a row.</summary>
    private const double SecondsBetweenPackets = 0.015;

    private readonly MoveGameInputSystem?[] _moveSystems = new MoveGameInputSystem?[MoveSystemCount];
    private readonly NetworkWriter _inputs = new();
    private readonly NetworkWriter _newestMove = new();
    [Kept] private readonly NetworkReader _received = new() { FiniteOnly = true };
    private int _timesLeft;
    private double _nextTime;

    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    public void Add<T>(T input) where T : struct, IGameInput<T> => input.Serialize(_inputs);

    /// <summary>Queues a step on this machine and sends it; false when it is not valid.</summary>
    public bool Add(MoveGameInput move)
    {
        if (!TryQueue(move, isReceived: false))
            return false;

        _newestMove.Clear();
        _newestMove.WriteByte((byte)InputType.Move);
        move.Write(_newestMove);
        (_timesLeft, _nextTime) = (TimesSent, 0);
        _inputs.WriteBytes(_newestMove.Written);
        return true;
    }

    /// <summary>Sends the inputs of a tick.</summary>
    public void EndTick()
    {
        if (_inputs.Length > 0)
            Send(_inputs, channel: 0);

        _inputs.Clear();
    }

    public void EndFrame()
    {
        var now = Runtime.Current.Time.UnscaledNow;
        if (_timesLeft == 0 || now < _nextTime)
            return;

        (_timesLeft, _nextTime) = (_timesLeft - 1, now + SecondsBetweenPackets);
        Send(_newestMove, channel: 1);
    }

    /// <summary>On the server, queues the inputs that a client has sent.</summary>
    public void Receive(GameInputsMsg message)
    {
        _received.Reset(message.InputsByteArray);
        while (_received.Remaining > 0)
        {
            player.Connection?.Charge(1);
            var type = (InputType)_received.ReadByte();
            if (type == InputType.Move)
                TryQueue(MoveGameInput.Read(_received), isReceived: true);
            else
                GameInput.KindOf(type).Receive(player, _received, GameInputController.NoId);
        }
    }

    private void Send(NetworkWriter inputs, int channel)
    {
        if (!player.IsServer)
            NetworkClient.Send(new GameInputsMsg(inputs.WrittenSegment), channel);
    }

    private bool TryQueue(MoveGameInput move, bool isReceived)
    {
        // The ring is large enough for this system to have finished its previous step.
        ref var system = ref _moveSystems[move.InputTick & (MoveSystemCount - 1)];
        system ??= CreateMoveSystem();
        if (system.Move.InputTick == move.InputTick)
            return false;

        var before = system.Move;
        (system.Move, system.IsReceived, system.ExecutionTick) = (move, isReceived, GameCore.Tick);
        if ((!isReceived || !GameInputController.IsInLobby) && system.PreValidate(out _))
        {
            Core.GameInputProcessor.AddSystem(system);
            return true;
        }

        system.Move = before;
        return false;
    }

    /// <summary>Creates the system for the player's steps. Some specials replace it to steer by them.</summary>
    private MoveGameInputSystem CreateMoveSystem()
    {
        var special = player.GetComponent<GameInventoryController>() is { } inventory ? inventory.GetSkillInSlot(InventorySlotType.Special) : null;
        var system = special == null ? null : Classes.With<MovesAttribute>().Find(special.SubCategory)?.Create();
        system ??= new MoveGameInputSystem();
        (system.PlayerObject, system.PlayerNetId) = (player.SceneObject, player.NetId);
        return system;
    }
}
