using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Shows another player's character where the server had it, some ticks ago.</summary>
public sealed class MovementEntityInterpolationController : GameBehaviour, IMovementControllerObserver, IGameFixedUpdateObserver, IGamePhysicsObserver
{
    /// <summary>The square of the shortest way that turns the character.</summary>
    private const double ShortestTurn = 0.000001;

    private readonly List<PlayerState> _serverStateBuffer = [];
    private MovementController _movementController = null!;
    private PlayerState _shown;
    private Vector2 _lastPosition;
    private Vector2 _lastDir = Vector2.One;

    /// <summary>The shown position lies on the server's own path, without a tick missing.</summary>
    public bool IsInterpolated { get; private set; } = true;

    /// <summary>The tick of the shown state: an earlier one than the match shows while updates are missing.</summary>
    public int ShownTick => _shown.Tick;

    public void OnServerStateChange(PlayerState newState)
    {
        if (_serverStateBuffer.Count == 0 || _serverStateBuffer[^1].Tick < newState.Tick)
            _serverStateBuffer.Add(newState);
    }

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        _shown = FindState(TickLerp);
        _movementController.SyncState(_shown);

        var way = _shown.Ground - _lastPosition;
        if (way.LengthSquared() > ShortestTurn)
        {
            _lastDir = way;
            _lastPosition = _shown.Ground;
        }

        Transform.Forward = new Vector3(_lastDir.X, 0, _lastDir.Y);
    }

    public void OnBeforePhysics()
    {
    }

    /// <summary>The local player bounces off others, but only the server can push them.</summary>
    public void OnAfterPhysics()
    {
        if (Transform.Position != _shown.Position)
            _movementController.SyncState(_shown);
    }

    public bool PendingPhysicsStep() => false;

    protected override void AwakeCallback()
    {
        _movementController = GetComponent<MovementController>()!;
        _shown = _movementController.GetState(isSelf: false);
        _serverStateBuffer.Add(_shown);
    }

    private PlayerState FindState(int tick)
    {
        while (_serverStateBuffer.Count > 1 && _serverStateBuffer[1].Tick <= tick - Lerp)
            _serverStateBuffer.RemoveAt(0);

        for (var i = 1; i < _serverStateBuffer.Count; i++)
        {
            var (before, after) = (_serverStateBuffer[i - 1], _serverStateBuffer[i]);
            if (tick >= after.Tick)
                continue;

            IsInterpolated = after.Tick - before.Tick == 1;
            return PlayerState.InterpolateWithTick(before, after, tick);
        }

        IsInterpolated = _serverStateBuffer[^1].Tick == tick;
        return _serverStateBuffer[^1];
    }
}
