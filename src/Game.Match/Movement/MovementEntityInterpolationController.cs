using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Movement;

/// <summary>Entity interpolation: shows another player's character at the server's position some ticks ago.</summary>
/// <remarks>Hides a character that is missing in the server's updates, without collisions, until the server sends it again.</remarks>
public sealed partial class MovementEntityInterpolationController : GameBehaviour, IMovementControllerObserver, IGameFixedUpdateObserver, IGamePhysicsObserver
{
    [Dependency] private partial NetworkClient Client { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }
    [Dependency] private partial SyncNews News { get; }

    /// <summary>The square of the smallest movement that turns the character.</summary>
    private const double ShortestTurn = 0.000001;

    /// <summary>Ticks after which even a strong knock-back or a pull has ended, as clients with a long delay show it.</summary>
    private const int TicksOfKnockBack = 30;

    private readonly List<PlayerState> _serverStateBuffer = [];
    private MovementController _movementController = null!;
    private VisibilityController? _visibility;
    private PlayerState _shown;
    private Vector2 _lastPosition;
    private Vector2 _lastWay;
    private Collider? _passed;
    private int _knockedUntilTick;

    /// <summary>The number of the latest update that contained the character.</summary>
    private int _lastUpdate;

    /// <summary>The tick of the first state after the character was hidden. The path between this state and the one before it is unknown.</summary>
    private int _foundAtTick;

    /// <summary>Whether the shown position lies between the server's states of two consecutive ticks.</summary>
    public bool IsInterpolated { get; private set; } = true;

    /// <summary>The tick of the shown state. It lags behind the tick that the match shows while updates are missing.</summary>
    public int ShownTick => _shown.Tick;

    /// <summary>Whether this client does not know the character's position at the shown tick.</summary>
    private bool IsLost { get; set; }

    public void OnServerStateChange(PlayerState newState)
    {
        if (_serverStateBuffer.Count == 0 || _serverStateBuffer[^1].Tick < newState.Tick)
        {
            if (News.Current - _lastUpdate > 1)
                _foundAtTick = newState.Tick;

            _serverStateBuffer.Add(newState);
        }

        _lastUpdate = News.Current;
    }

    /// <summary>Shows the character at a place at once, for instance when it dies in its hiding place.</summary>
    public void AppearAt(Vector2 place)
    {
        _serverStateBuffer.Clear();
        _serverStateBuffer.Add(_shown = new PlayerState(place.ToVector3(), TickLerp, isMoving: false));
        _lastUpdate = News.Current;
        _movementController.SyncState(_shown);
    }

    /// <summary>Called for each force on the character.</summary>
    internal void OnForceAdded(MovementForceType type) => _knockedUntilTick = type == MovementForceType.KnockBack ? GameCore.Tick + TicksOfKnockBack : 0;

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        var wasLost = IsLost;
        _shown = FindState(TickLerp);
        _movementController.SyncState(_shown);
        Hide(IsLost || wasLost);

        var way = _shown.Ground - _lastPosition;
        if (way.LengthSquared() > ShortestTurn)
        {
            if (!IsLost && !wasLost && !IsPushed(way))
                Transform.Forward = way.ToVector3();

            (_lastPosition, _lastWay) = (_shown.Ground, way);
        }
    }

    public void OnBeforePhysics()
    {
    }

    /// <summary>Resets the position after collisions with the local player, as only the server can move this character.</summary>
    public void OnAfterPhysics()
    {
        if (Transform.Position != _shown.Position)
            _movementController.SyncState(_shown);

        // Shown only now, after the character has entered the bush or other hiding place where it reappears.
        if (!IsLost)
            Hide(false);
    }

    public bool PendingPhysicsStep() => false;

    protected override void AwakeCallback()
    {
        _movementController = GetComponent<MovementController>()!;
        _visibility = GetComponent<VisibilityController>();
        _lastUpdate = News.Current;
        _shown = _movementController.GetState(isSelf: false);
        _serverStateBuffer.Add(_shown);
        _lastPosition = _shown.Ground;
    }

    protected override void OnDestroy()
    {
        Hide(false);
        base.OnDestroy();
    }

    /// <summary>
    /// Whether a movement is no reason to turn: a knock-back or pull of a character that stands, or the single step back by which one that has
    /// leapt at another one gets out of its way.
    /// </summary>
    private bool IsPushed(Vector2 way) =>
        !_movementController.IsMoving && (GameCore.Tick < _knockedUntilTick || (Vector2.Dot(way, Transform.Forward.ToVector2()) < 0 && Vector2.Dot(way, _lastWay) < 0));

    private PlayerState FindState(int tick)
    {
        while (_serverStateBuffer.Count > 1 && _serverStateBuffer[1].Tick <= tick - Lerp)
            _serverStateBuffer.RemoveAt(0);

        IsLost = false;
        for (var i = 1; i < _serverStateBuffer.Count; i++)
        {
            var (before, after) = (_serverStateBuffer[i - 1], _serverStateBuffer[i]);
            if (tick >= after.Tick)
                continue;

            IsLost = after.Tick == _foundAtTick && tick > before.Tick;
            IsInterpolated = after.Tick - before.Tick == 1;
            return IsLost ? before : PlayerState.InterpolateWithTick(before, after, tick);
        }

        var last = _serverStateBuffer[^1];
        IsLost = tick > last.Tick && News.Current > _lastUpdate;
        IsInterpolated = last.Tick == tick;
        return last;
    }

    private void Hide(bool isHidden)
    {
        if (_visibility.Exists())
            _visibility.IsOutOfSight = isHidden;

        // The local player must not collide with a character that has left this place unseen.
        var own = isHidden && Client.LocalPlayer.Exists() ? Client.LocalPlayer.GetComponent<Collider>() : null;
        if (ReferenceEquals(own, _passed) || GetComponent<Collider>() is not { } body)
            return;

        if (_passed.Exists())
            Physics.IgnoreCollision(_passed, body, ignore: false);

        _passed = own;
        if (own.Exists())
            Physics.IgnoreCollision(own, body);
    }
}
