using System.Numerics;
using Engine.Navigation;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Movement;

/// <summary>Leads a bot to a target over the arena's navigation mesh.</summary>
/// <remarks>The bot sets the target and reads the direction. An outdated path is only computed again when the direction is read.</remarks>
[Reusable]
public sealed partial class PathFindingController : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NavigationSystem NavigationSystem { get; }
    [Dependency] private static partial Scout Scouting { get; }

    /// <summary>Distance in world units at which a corner of the path counts as reached.</summary>
    private const float DistanceEps = 0.35f;

    private const int RecalculateMinTicks = 180;
    private const int RecalculateMaxTicks = 300;

    /// <summary>Distance in world units from the last corner at which the path ends.</summary>
    private const float EndDistance = 0.2f;

    /// <summary>Distance in world units by which a push, a leap or a detour takes the bot off its path.</summary>
    private const float LostDistance = 0.5f;

    private const float NearestPointDistance = 10;
    private const float ChaseDistance = 0.85f;
    private const float ShortestDirection = 0.00001f;

    private readonly NavigationPath _path = new();
    private NavigationSystem _navigation = null!;
    private bool _hasTarget;
    private int _index;
    private float _leastDistance;
    private bool _isDirty = true;
    private int _recalculateCounter;
    private bool _forceToPoint;
    private Vector3 _forcedPoint;

    public Vector3 TargetPosition { get; private set; }

    /// <summary>The place below the bot, which may fly.</summary>
    private Vector3 Ground => Transform.Position with { Y = 0 };

    /// <summary>Whether the target is not reached yet.</summary>
    public bool HasPath
    {
        get
        {
            UpdatePath();
            return _forceToPoint
                || (_hasTarget && _index < _path.Count && Vector3.DistanceSquared(Ground, _path[^1]) > EndDistance * (double)EndDistance);
        }
    }

    /// <summary>Sets another target, unless it is close to the present one.</summary>
    /// <remarks>The tolerance is compared with the square of the distance.</remarks>
    public void SetTarget(Vector3 target, float additionalRadius = 0)
    {
        _hasTarget = true;
        target.Y = 0;
        if (Vector3.DistanceSquared(TargetPosition, target) < additionalRadius + DistanceEps)
            return;

        TargetPosition = target;
        _isDirty = true;
    }

    /// <summary>Follows a moving target. Must be called in every tick.</summary>
    public void SetTargetObject(Vector3 target)
    {
        SetTarget(target);
        _isDirty |= DistanceToTarget() > ChaseDistance;
    }

    /// <summary>Accepts the present place, so that a bot which makes room for another animal at its target does not return at once.</summary>
    public void Settle() => _leastDistance = float.PositiveInfinity;

    /// <summary>Walks straight to a point, ignoring obstacles.</summary>
    public void ForceTarget(Vector3 point)
    {
        _forcedPoint = point;
        _forceToPoint = true;
    }

    /// <summary>The direction on the ground: a unit vector along the path, or the whole remaining way when walking straight to a point.</summary>
    public Vector2 GetMoveDirection()
    {
        UpdatePath();
        if (_forceToPoint)
            return OffsetTo(_forcedPoint);

        if (_index >= _path.Count)
            return Vector2.Zero;

        var offset = OffsetTo(_path[_index]);
        var length = offset.Length();
        return length > ShortestDirection ? offset / length : Vector2.Zero;
    }

    public float DistanceToTarget() => Vector3.Distance(Transform.Position, TargetPosition);

    public bool IsSameTarget(Vector3 position) => Vector3.DistanceSquared(position, TargetPosition) < DistanceEps;

    /// <summary>Whether the character can walk to a place.</summary>
    public bool CheckHasPath(Vector3 target) => FindPath(target, Scouting.Path);

    /// <summary>Whether the character can walk to a place without crossing dangerous ground.</summary>
    public bool HasSafePath(Vector3 target)
    {
        if (!CheckHasPath(target))
            return false;

        var biomes = Core.BiomeManager;
        var path = Scouting.Path;
        for (var i = 0; i < path.Count; i++)
        {
            if (!biomes.IsBiomeSafe(path[i]) || (i > 0 && !biomes.IsBiomeSafe((path[i - 1] + path[i]) / 2)))
                return false;
        }

        return true;
    }

    public void FixedUpdateLoop()
    {
        if (--_recalculateCounter > 0)
            return;

        _isDirty = true;
        _recalculateCounter = _random.Range(RecalculateMinTicks, RecalculateMaxTicks);
    }

    protected override void AwakeCallback() => _navigation = NavigationSystem;

    private void UpdatePath()
    {
        var position = Ground;
        if (!_forceToPoint)
        {
            PassReachedCorner(position);
            _isDirty |= IsLost(position);
        }
        else if (Vector3.Distance(position, _forcedPoint) < DistanceEps)
        {
            // The bot has returned to the navigation mesh, and finds its way from here.
            (_forceToPoint, _isDirty) = (false, true);
        }

        if (!_isDirty)
            return;

        if (FindPath(TargetPosition, _path))
            _forceToPoint = false;
        else if (_navigation.Mesh.FindNearest(position, NearestPointDistance, out var nearest) && Vector3.Distance(position, nearest) >= DistanceEps)
            ForceTarget(nearest);

        (_index, _leastDistance) = (0, float.PositiveInfinity);
        _isDirty = false;

        // A path begins at the bot's position. Without passing this corner, a bot that computes a new path in every tick would not move.
        PassReachedCorner(position);
    }

    /// <summary>Finds a path from the walkable ground closest to the bot, because obstacles and leaps push bots off it.</summary>
    private bool FindPath(Vector3 target, NavigationPath path)
    {
        var mesh = _navigation.Mesh;
        return mesh.FindPath(mesh.FindNearest(Ground, NearestPointDistance, out var start) ? start : Ground, target with { Y = 0 }, path);
    }

    private void PassReachedCorner(Vector3 position)
    {
        if (_index < _path.Count && Vector3.Distance(position, _path[_index]) < DistanceEps)
            (_index, _leastDistance) = (_index + 1, float.PositiveInfinity);
    }

    /// <summary>True if the bot was already closer to the next corner, or to the end of the path. It would stand there for long otherwise.</summary>
    private bool IsLost(Vector3 position)
    {
        if (_path.Count == 0)
            return false;

        var distance = Vector3.Distance(position, _path[Math.Min(_index, _path.Count - 1)]);
        _leastDistance = MathF.Min(_leastDistance, distance);
        return distance > _leastDistance + LostDistance;
    }

    private Vector2 OffsetTo(Vector3 point) => new(point.X - Transform.Position.X, point.Z - Transform.Position.Z);

    /// <summary>A path that is only computed to answer questions. All bots share it, one after another.</summary>
    private sealed class Scout
    {
        public NavigationPath Path { get; } = new();
    }
}
