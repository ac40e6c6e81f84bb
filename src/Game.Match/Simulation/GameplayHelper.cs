using System.Numerics;
using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Visibility;

namespace Game.Match.Simulation;

/// <summary>Finds players and objects around a place, by visibility, distance and direction.</summary>
/// <remarks>The lists that range queries return are valid only until the next range query.</remarks>
public static partial class GameplayHelper
{
    [Dependency] private static partial PhysicsWorld Physics { get; }

    private const int MostColliders = 50;
    private const int MostPlayersInAngle = 20;

    /// <summary>Finds objects within a range that the viewer sees at least partly. A mask of -1 searches players and droppables.</summary>
    public static List<SceneObject> GetVisibleObjectsInRange(VisibilityController viewer, float range, int mask = -1) =>
        FindObjectsInRange(viewer, range, mask, onlyVisible: true);

    /// <summary>Finds objects within a range, visible or not.</summary>
    public static List<SceneObject> GetObjectsInRange(VisibilityController viewer, float range, int mask = -1) =>
        FindObjectsInRange(viewer, range, mask, onlyVisible: false);

    /// <summary>Finds the target closest to a direction that is visible, in range and not behind an obstacle.</summary>
    public static SceneObject? GetClosestVisiblePlayerByAngle(SceneObject fromPlayer, Vector2 dir, float range, ReadOnlySpan<Collider> targets, float maxAngle)
    {
        var viewer = fromPlayer.GetComponent<VisibilityController>();
        var origin = fromPlayer.Transform.Position;
        var bestAngle = 181f;
        SceneObject? best = null;
        foreach (var target in targets)
        {
            if (!target.Exists() || target.SceneObject == fromPlayer)
                continue;

            var offset = target.Transform.Position - origin;
            var distance = offset.Length();
            if (distance > range || !IsSeen(target, viewer))
                continue;

            var angle = AngleBetween(dir, new Vector2(offset.X, offset.Z));
            if (angle >= maxAngle || angle >= bestAngle || Physics.Raycast(origin, offset, distance, ObstaclesProjectileHitMask))
                continue;

            bestAngle = angle;
            best = target.SceneObject;
        }

        return best;
    }

    /// <summary>Fills a buffer of at least 20 with the players who stood in a cone before a player at a tick, and returns their number.</summary>
    public static int PlayersInAngle(SceneObject player, Vector2 direction, float range, float angle, int tick, int mask, Span<Collider> results)
    {
        var nearby = Current.PlayersInAngle.AsSpan();
        var origin = player.Transform.Position;
        var found = Physics.OverlapSphere(origin, range * 1.5f, nearby, mask);
        var count = 0;
        foreach (var collider in nearby[..found])
        {
            if (collider.SceneObject == player)
                continue;

            var position = collider.GetComponent<TimeMachineTransformController>() is { } past
                ? past.GetPosition(tick, forceTick: false)
                : collider.Transform.Position;
            var offset = position - origin;
            if (offset.Length() <= range && AngleBetween(direction, new Vector2(offset.X, offset.Z)) <= angle / 2)
                results[count++] = collider;
        }

        nearby.Clear();
        return count;
    }

    /// <summary>Whether an obstacle on these layers stands between an attacker and a target. A barrel in which the target hides is none.</summary>
    public static bool IsBetween(int obstacles, SceneObject attacker, SceneObject target)
    {
        // From the target, because rays ignore the colliders in which they begin.
        var way = attacker.Transform.Position - target.Transform.Position;
        return Physics.Raycast(target.Transform.Position, way, way.Length(), obstacles);
    }

    /// <summary>The length of the way up to the first obstacle on these layers, in world units.</summary>
    /// <param name="obstacles">The mask of the layers.</param>
    /// <param name="from">The start of the way.</param>
    /// <param name="direction">The direction, of any length.</param>
    /// <param name="longest">The length without an obstacle.</param>
    /// <param name="margin">The distance to keep from the obstacle.</param>
    public static float MeasureWay(int obstacles, Vector3 from, Vector3 direction, float longest, float margin = 0) =>
        Physics.Raycast(from, direction, out var hit, longest, obstacles) ? MathF.Max(hit.Distance - margin, 0) : longest;

    /// <summary>Lets go of the objects that were found last.</summary>
    internal static void Clear() => Current.SceneObjects.Clear();

    private static List<SceneObject> FindObjectsInRange(VisibilityController viewer, float range, int mask, bool onlyVisible)
    {
        var cache = Current;
        cache.SceneObjects.Clear();
        var found = cache.Colliders.AsSpan();
        if (mask == -1)
            mask = cache.VisibleObjectsInRange;

        foreach (var collider in found[..Physics.OverlapSphere(viewer.Transform.Position, range, found, mask)])
        {
            if (collider.GetComponent<VisibilityController>() is { } other && (!onlyVisible || other.IsVisibleBy(viewer) != VisibilityStatus.Invisible))
                cache.SceneObjects.Add(collider.SceneObject);
        }

        found.Clear();
        return cache.SceneObjects;
    }

    private static bool IsSeen(Collider target, VisibilityController? viewer) =>
        !viewer.Exists() || target.GetComponent<VisibilityController>() is not { } visibility || visibility.IsVisibleBy(viewer) != VisibilityStatus.Invisible;

    /// <summary>The angle between two directions in degrees, from 0 to 180; 0 if one has no length.</summary>
    internal static float AngleBetween(Vector2 one, Vector2 two)
    {
        var lengths = MathF.Sqrt(one.LengthSquared() * two.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector2.Dot(one, two) / lengths, -1, 1)) * 57.29578f;
    }
}
