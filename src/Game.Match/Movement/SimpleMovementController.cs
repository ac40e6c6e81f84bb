using System.Numerics;
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Sends clients the position of an object that only the server moves, without physics or prediction.</summary>
[Reusable]
public sealed partial class SimpleMovementController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    /// <summary>The square of the smallest movement that is sent.</summary>
    private const float ShortestWay = 0.0001f;

    /// <summary>On a client, the received states in order. The first one is shown.</summary>
    private readonly List<SimpleMovementState> _serverStates = [];

    [Sync(Hook = nameof(OnServerStateChange))] private partial SimpleMovementState State { get; set; }

    protected override float SendInterval => 0;

    public void FixedUpdateLoop()
    {
        if (IsServer)
            Publish();
        else
            Show(TickLerp);
    }

    protected override void AwakeCallback() => State = new SimpleMovementState(Transform.Position, Tick);

    /// <summary>Disabled on a host, whose client shows the server's own object.</summary>
    protected override void StartCallback() => Enabled = !(IsServer && IsClient);

    private void OnServerStateChange(SimpleMovementState newState) => _serverStates.Add(newState);

    private void Publish()
    {
        var now = new SimpleMovementState(Transform.Position, Tick);
        if (Vector3.DistanceSquared(State.Position, now.Position) > ShortestWay)
            State = now;
    }

    private void Show(int tick)
    {
        if (_serverStates.Count == 0)
        {
            Transform.Position = State.Position;
            return;
        }

        // Without updates the object stands still. This state lets its next movement start from here and now.
        if (_serverStates[^1].Tick < tick)
            _serverStates.Add(_serverStates[^1] with { Tick = tick });

        while (_serverStates.Count > 1 && _serverStates[1].Tick <= tick)
            _serverStates.RemoveAt(0);

        Transform.Position = _serverStates.Count == 1
            ? _serverStates[0].Position
            : SimpleMovementState.InterpolateWithTick(_serverStates[0], _serverStates[1], tick).Position;
    }
}
