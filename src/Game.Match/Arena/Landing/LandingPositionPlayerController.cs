/*
 * Walks a player along a path over the navigation mesh while the match has not begun.
 * UpdatePosition stores a choice, and FixedUpdateLoop on the server later turns it into a path
 * with FindPath. The path and its starting tick go to the player's client, where the same Walk
 * code follows them. Progress is computed from the ticks since that start, so a client that gets
 * the path late catches up.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Moves a player in the lobby towards the chosen landing place. The player starts the match at the point reached.</summary>
[Reusable]
public sealed partial class LandingPositionPlayerController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial NavigationSystem Navigation { get; }

    /// <summary>Speed in world units per tick.</summary>
    private const float Speed = 0.90000004f;

    private const int TicksBetweenPaths = 10;
    /// <summary>
    /// Movement ends when this many ticks remain. GetReach subtracts them too: 119 ticks before the
    /// start leave 100 * 0.9 = 90 units.
    /// </summary>
    private const int TicksStandingStill = 19;
    private const float FarthestFromGround = 40;

    private readonly NavigationPath _path = new();
    private Vector2[] _pathPoints = [];
    private Vector3? _pointToSet;
    /// <summary>
    /// Starting tick of the current path. It also spaces out new paths, so a failed search does not
    /// delay the next one.
    /// </summary>
    private int _lastTick;
    private int _pathIndex;
    /// <summary>
    /// Length of the segments already passed, so that Walk can go on from _pathIndex without adding
    /// them up again.
    /// </summary>
    private float _pathSum;

    /// <summary>Raised when the player gets a new path.</summary>
    public event Action<Vector2[]>? OnUpdatePath;

    /// <summary>Returns how far a player can still move before the match starts, in world units.</summary>
    public static float GetReach(int ticksToStart) => Math.Max(0, ticksToStart - TicksStandingStill) * Speed;

    /// <summary>On the server, sets the place that the player has chosen. Only the latest choice is used.</summary>
    public void UpdatePosition(Vector3 targetPosition) => _pointToSet = targetPosition;

    public void FixedUpdateLoop()
    {
        var referee = GameCore.MatchReferee;
        if (Core.CurrentRuleset.BlockMinigameMovement || (referee.Exists() && referee.TicksToStartMatch <= TicksStandingStill))
        {
            Enabled = false;
            return;
        }

        // Walking comes first, so that a new path starts from the position reached in this tick.
        if (_pathPoints.Length > 0)
            Walk();

        if (IsServer && _pointToSet is { } point && Tick - _lastTick > TicksBetweenPaths)
            FindPath(point);
    }

    [TargetCall(Channel = 2)] public partial void TargetRpcUpdatePath(NetworkConnection connection, Vector2[] path, int tick);

    private void OnTargetRpcUpdatePath(Vector2[] path, int tick) => UpdatePath(path, tick);

    private void Walk()
    {
        var isSlow = GetComponent<PlayerController>() is { IsGuard: true, IsGuardUnique: false };
        var way = (Tick - _lastTick) * Speed * (isSlow ? 0.5f : 1);
        // With segments of 5 and 10 units, 10 ticks at full speed give 9 units: the first segment
        // is passed, and the player stands (9 - 5) / 10 = 0.4 along the second.
        for (; _pathIndex < _pathPoints.Length - 1; _pathIndex++)
        {
            var (from, to) = (_pathPoints[_pathIndex], _pathPoints[_pathIndex + 1]);
            var length = Vector2.Distance(from, to);
            if (_pathSum + length > way)
            {
                Transform.Position = Vector2.Lerp(from, to, Math.Clamp((way - _pathSum) / length, 0, 1)).ToVector3();
                return;
            }

            _pathSum += length;
            Transform.Position = to.ToVector3();
        }
    }

    private void FindPath(Vector3 point)
    {
        // Cleared before the search, so that an unreachable place is not tried again every tick.
        // The old path then stays in use.
        _pointToSet = null;
        var mesh = Navigation.Mesh;
        var start = Transform.Position;
        // If the direct search fails, both ends are moved to the nearest points on the mesh and
        // the search is repeated.
        if (!mesh.FindPath(start, point, _path)
            && !(mesh.FindNearest(start, FarthestFromGround, out var near) && mesh.FindNearest(point, FarthestFromGround, out var far) && mesh.FindPath(near, far, _path)))
            return;

        Vector2[] points = [start.ToVector2(), .. _path.Corners.ToArray().Select(static corner => corner.ToVector2())];
        UpdatePath(points, Tick);
        if (!GameCore.IsClient && IsConnectionReady)
            TargetRpcUpdatePath(Connection!, points, Tick);
    }

    private void UpdatePath(Vector2[] path, int tick)
    {
        (_lastTick, _pathPoints, _pathIndex, _pathSum) = (tick, path, 0, 0);
        OnUpdatePath?.Invoke(path);
    }
}
