/*
 * Decides whether an attack reaches a single collider, and describes the impact. IsHittingCollider
 * filters by tag and team, then takes one of two ways. A collider without a position history is
 * tested by its real shape where it stands now; one with a history becomes a circle on the ground
 * at the position it had at the checked tick. For a moving attack, the circles at both ends of the
 * path and the rectangle between them form the swept area.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Health;

public sealed partial class HitController
{
    /// <summary>The smallest length at which a vector has a usable direction.</summary>
    private const float ShortestDirection = 1e-5f;

    /// <summary>
    /// Scratch space for the corners of the swept rectangle, overwritten by each call of
    /// CheckCollisionRectangle that gets as far as the polygon test.
    /// </summary>
    private readonly Vector2[] _rectangleAux = new Vector2[4];

    /// <summary>Whether an attack reaches one collider.</summary>
    /// <inheritdoc cref="CheckHitColliders"/>
    public bool IsHittingCollider(
        out HitInfo hit,
        Collider collider,
        float radius,
        uint attackerId,
        int checkTick,
        int rayCastLayer,
        bool reduceHitRadiusOnObstacle,
        Vector3? centerPosition = null,
        Vector3? secondPosition = null,
        bool isIncludeAlly = false)
    {
        hit = default;
        if (collider.Tag == IgnoredTag || (!isIncludeAlly && IsAlly(collider, attackerId)))
            return false;

        // Shrinks the radius for both kinds of test below, so a radius of 3 counts as 1 against
        // anything without a PlayerController.
        if (reduceHitRadiusOnObstacle && collider.GetComponent<PlayerController>() is not { })
            radius /= ObstacleDivisor;

        var center = centerPosition ?? Transform.Position;
        if (collider.GetComponent<TimeMachineTransformController>() is not { } history)
            return IsHittingStatic(out hit, collider, center, radius, rayCastLayer, secondPosition);

        // These limits concern only targets with a history. A target without an interpolation
        // component passes the client's check.
        if (Lerp > GameCoreConstants.MaxLagCompensationTicks
            || (GameCore.IsClient && collider.GetComponent<MovementEntityInterpolationController>() is { IsInterpolated: false }))
            return false;

        var target = history.GetPosition(checkTick, forceTick: false);
        var extents = collider.Bounds.Extents;
        // The wider horizontal side sets the circle, so extents of 0.5 by 0.8 give a radius of
        // 0.8.
        var targetRadius = MathF.Max(extents.X, extents.Z);
        // The first test that succeeds fills the hit, so the end of the path takes precedence over
        // its start, and both over the stretch between.
        var isHit = CheckCollisionCircle(center, radius, target, targetRadius, rayCastLayer, out hit)
            || (secondPosition is { } second
                && (CheckCollisionCircle(second, radius, target, targetRadius, rayCastLayer, out hit)
                    || CheckCollisionRectangle(second, center, radius, target, targetRadius, out hit)));
        // The circle tests leave the collider null, so it is set here. This happens on a miss too:
        // only the return value tells whether the hit counts.
        hit = hit with { HitCollider = collider };
        return isHit;
    }

    /// <summary>Whether two circles on the ground touch, without an obstacle between them.</summary>
    public static bool CheckCollisionCircle(Vector3 center, float radius, Vector3 targetCenter, float targetRadius, int rayCastLayer, out HitInfo hit)
    {
        hit = default;
        var way = targetCenter - center;
        // Height is ignored, both for the distance and for the ray that looks for obstacles.
        way.Y = 0;
        var reach = radius + targetRadius;
        // Touching counts: radii of 2 and 1 reach a target exactly 3 away, as 9 is not greater
        // than 9.
        if (way.LengthSquared() > reach * reach || IsBlocked(center, way, rayCastLayer))
            return false;

        hit = Describe(way, center, targetCenter, targetRadius);
        return true;
    }

    /// <summary>Whether a circle that moves from one place to another sweeps over a target circle.</summary>
    public bool CheckCollisionRectangle(Vector3 c1, Vector3 c2, float radius, Vector3 targetCenter, float targetRadius, out HitInfo hit)
    {
        hit = default;
        var (from, to) = (new Vector2(c1.X, c1.Z), new Vector2(c2.X, c2.Z));
        var length = Vector2.Distance(from, to);

        // A rectangle without area would count every place as inside.
        if (length <= ShortestDirection)
            return false;

        // The path turned by a right angle and scaled to the radius. From (0, 0) to (4, 0) with
        // radius 1, it is (0, -1), and the corners (0, -1), (4, -1), (4, 1), (0, 1) follow the
        // outline in order.
        var side = new Vector2(to.Y - from.Y, from.X - to.X) / length * radius;
        (_rectangleAux[0], _rectangleAux[1], _rectangleAux[2], _rectangleAux[3]) = (from + side, to + side, to - side, from - side);
        if (!GeometryUtils.CheckCircleConvexPolygonIntersection(new Vector2(targetCenter.X, targetCenter.Z), targetRadius, _rectangleAux))
            return false;

        hit = Describe((targetCenter - c1) with { Y = 0 }, c1, targetCenter, targetRadius);
        return true;
    }

    private static bool IsHittingStatic(out HitInfo hit, Collider collider, Vector3 center, float radius, int rayCastLayer, Vector3? secondPosition)
    {
        // A fast attack must not jump over a thin obstacle, and hits it where the path enters it.
        if (secondPosition is { } before && collider.Raycast(before, center - before, out var crossing, Vector3.Distance(before, center)))
        {
            hit = new HitInfo(collider, Normalize(center - before), crossing.Point);
            return true;
        }

        // Unlike the circle tests, this distance includes height. If the closest point is the
        // centre itself, the direction is zero and no ray is cast.
        var point = collider.ClosestPoint(center);
        var way = point - center;
        hit = new HitInfo(collider, Normalize(way), point);
        return way.Length() <= radius && !IsBlocked(center, way, rayCastLayer, collider);
    }

    /// <summary>
    /// Puts the impact on the target's side that faces the attack, taking the target to stand at
    /// height 0. From (0, 3, 0) to a target of radius 1 at (4, 0, 0), the unit direction is (0.8,
    /// -0.6, 0) and the point (3.2, 0.6, 0).
    /// </summary>
    private static HitInfo Describe(Vector3 way, Vector3 center, Vector3 target, float targetRadius) =>
        new(null!, Normalize(way), target - targetRadius * Normalize(way with { Y = -center.Y }));

    /// <summary>Whether an obstacle other than the target stands on a path.</summary>
    private static bool IsBlocked(Vector3 from, Vector3 way, int rayCastLayer, Collider? target = null) =>
        rayCastLayer != 0
        && way.Length() > ShortestDirection
        && Physics.Raycast(from, way, out var obstacle, way.Length(), rayCastLayer)
        && obstacle.Collider != target;

    /// <summary>
    /// Returns zero for a vector too short to have a direction, as dividing by its length could
    /// give NaN.
    /// </summary>
    private static Vector3 Normalize(Vector3 way) => way.Length() > ShortestDirection ? Vector3.Normalize(way) : Vector3.Zero;
}
