using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>Casts rays and moving shapes against another shape; shapes that overlap at the start are ignored.</summary>
internal static class ShapeCasts
{
    /// <summary>
    /// Tolerance in world units. With it, a ray that runs exactly along a face, as on the ground along a wall, hits in spite of rounding
    /// errors.
    /// </summary>
    public const float Grace = 0.001f;

    private const float TouchDistance = 0.00001f;

    /// <summary>Casts a ray in a unit direction; gives the distance to the surface and its normal there.</summary>
    public static bool Ray(in RoundedBox shape, Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal) =>
        shape.Radius == 0 ? RayBox(shape, origin, direction, ref distance, out normal) : RayRounded(shape, origin, direction, ref distance, out normal);

    /// <summary>Moves a shape in a unit direction; gives the distance that it travels, the contact point and the normal there.</summary>
    public static bool Sweep(in RoundedBox moving, Vector3 direction, in RoundedBox target, ref float distance, out Vector3 point, out Vector3 normal)
    {
        if (moving.IsBall)
        {
            if (Ray(target.Inflated(moving.Radius), moving.Center, direction, ref distance, out normal))
            {
                point = moving.Center + direction * distance - normal * moving.Radius;
                return true;
            }

            point = default;
            return false;
        }

        if (target.IsBall)
        {
            var met = Ray(moving.Inflated(target.Radius), target.Center, -direction, ref distance, out var seen);
            normal = -seen;
            point = target.Center + normal * target.Radius;
            return met;
        }

        return Sweep(moving, direction, new RoundedSupport(target), target.Center, ref distance, out point, out normal);
    }

    /// <summary>Moves a shape towards any convex shape whose centre is given by <paramref name="at"/>.</summary>
    public static bool Sweep<T>(in RoundedBox moving, Vector3 direction, T target, Vector3 at, ref float distance, out Vector3 point, out Vector3 normal)
        where T : ISupportMappable
    {
        var way = new JVector(direction.X, direction.Y, direction.Z);
        var met = NarrowPhase.Sweep(target, new RoundedSupport(moving), JQuaternion.Identity, ShapeTests.Between(at, moving.Center), way, out var pointOnTarget, out _, out var away, out var time);
        point = at + new Vector3(pointOnTarget.X, pointOnTarget.Y, pointOnTarget.Z);
        normal = new Vector3(away.X, away.Y, away.Z);
        if (!met || time <= 0 || time > distance)
            return false;

        distance = time;
        return true;
    }

    private static bool RayBox(in RoundedBox box, Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal)
    {
        normal = default;
        var offset = origin - box.Center;
        var enter = 0f;
        var leave = distance;
        var isInside = true;
        if (!Slab(box.AxisX, box.Half.X, ref normal) || !Slab(box.AxisY, box.Half.Y, ref normal) || !Slab(box.AxisZ, box.Half.Z, ref normal) || isInside)
            return false;

        distance = enter;
        return true;

        bool Slab(Vector3 axis, float half, ref Vector3 face)
        {
            var place = Exact.Dot(offset, axis);
            var speed = Exact.Dot(direction, axis);
            if (MathF.Abs(place) > half)
                isInside = false;

            if (MathF.Abs(speed) < 1e-9f)
                return MathF.Abs(place) <= half + Grace;

            var side = speed > 0 ? -half : half;
            var first = (side - place) / speed;
            if (first >= enter)
            {
                enter = first;
                face = speed > 0 ? -axis : axis;
            }

            leave = MathF.Min(leave, (-side - place) / speed);
            return enter <= leave;
        }
    }

    /// <summary>
    /// Advances the ray repeatedly to the plane that separates it from the shape; for a convex shape, no step passes the surface.
    /// </summary>
    private static bool RayRounded(in RoundedBox shape, Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal)
    {
        normal = default;
        var travelled = 0f;
        for (var i = 0; i < 64; i++)
        {
            var place = origin + direction * travelled;
            var offset = place - shape.NearestOnCore(place);
            var away = Exact.Length(offset);
            var gap = away - shape.Radius;
            if (gap <= TouchDistance)
                return i > 0 && Finish(travelled, ref distance);

            normal = offset / away;
            var speed = -Exact.Dot(direction, normal);
            if (speed <= 1e-6f)
                return false;

            travelled += gap / speed;
            if (travelled > distance)
                return false;
        }

        return Finish(travelled, ref distance);

        static bool Finish(float travelled, ref float distance)
        {
            distance = travelled;
            return true;
        }
    }
}
