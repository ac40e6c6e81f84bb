using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Carries a player's steps to the server, together with what must keep its place among them.</summary>
/// <remarks>
/// The inputs of a tick travel together, so that the server hears of them in their order. After a loss that takes as
/// long as sending them again, and a character whose steps come late stumbles for everybody. So the newest step also
/// travels by itself, unreliably; whichever comes first counts. Nothing but steps may be repeated like this.
/// </remarks>
[Reusable]
internal sealed partial class InputStream(GameInputController player)
{
    /// <summary>More than there can be steps waiting for their turn.</summary>
    private const int MoveSystems = 64;

    /// <summary>How often a step leaves by itself: with its tick, and once more in case that one got lost.</summary>
    private const int TimesSent = 2;

    /// <summary>Seconds between the two, since what loses one packet often loses those right behind it.</summary>
    private const double SecondsBetween = 0.015;

    private readonly MoveGameInputSystem?[] _moveSystems = new MoveGameInputSystem?[MoveSystems];
    private readonly NetworkWriter _inputs = new();
    private readonly NetworkWriter _newestMove = new();
    [Kept] private readonly NetworkReader _received = new() { FiniteOnly = true };
    private int _timesLeft;
    private double _nextTime;

    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    public void Add<T>(T input) where T : struct, IGameInput<T> => input.Serialize(_inputs);

    /// <summary>Takes a step here and sends it; false when the player cannot.</summary>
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

        (_timesLeft, _nextTime) = (_timesLeft - 1, now + SecondsBetween);
        Send(_newestMove, channel: 1);
    }

    /// <summary>On the server, takes in what a client sent.</summary>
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
        // A step's system is free again long before the step with the same place in the ring is made.
        ref var system = ref _moveSystems[move.InputTick & (MoveSystems - 1)];
        system ??= CreateMoveSystem();
        if (system.Move.InputTick == move.InputTick)
            return false;

        var before = system.Move;
        (system.Move, system.IsReceived, system.ExecutionTick) = (move, isReceived, GameCore.Tick);
        if (system.PreValidate(out _))
        {
            Core.GameInputProcessor.AddSystem(system);
            return true;
        }

        system.Move = before;
        return false;
    }

    /// <summary>Some specials steer by the steps that their player takes.</summary>
    private MoveGameInputSystem CreateMoveSystem()
    {
        var special = player.GetComponent<GameInventoryController>() is { } inventory ? inventory.GetSkillInSlot(InventorySlotType.Special) : null;
        var system = special == null ? null : Classes.With<MovesAttribute>().Find(special.SubCategory)?.Create();
        system ??= new MoveGameInputSystem();
        (system.PlayerObject, system.PlayerNetId) = (player.SceneObject, player.NetId);
        return system;
    }
}
