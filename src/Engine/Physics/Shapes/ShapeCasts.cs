using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>Where a ray or a moving shape first meets another; whatever already overlaps at the start does not count.</summary>
internal static class ShapeCasts
{
    private const float Touch = 0.00001f;

    /// <summary>Looks along a unit direction; gives the distance to the surface and its normal there.</summary>
    public static bool Ray(in RoundedBox shape, Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal) =>
        shape.Radius == 0 ? RayBox(shape, origin, direction, ref distance, out normal) : RayRounded(shape, origin, direction, ref distance, out normal);

    public static bool Ray(MeshShape mesh, Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal)
    {
        var search = new TriangleRay(mesh, origin, direction, distance);
        mesh.Search(origin, direction, distance, Vector3.Zero, ref search);
        normal = search.Normal;
        distance = search.Distance;
        return search.Found;
    }

    /// <summary>Moves a shape along a unit direction; gives how far it gets, the point that it touches and the normal there.</summary>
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

        return Sweep(new RoundedSupport(moving), moving.Center, direction, new RoundedSupport(target), target.Center, ref distance, out point, out normal);
    }

    public static bool Sweep(in RoundedBox moving, Vector3 direction, MeshShape mesh, ref float distance, out Vector3 point, out Vector3 normal)
    {
        if (mesh.IsSolid)
        {
            var hull = new HullSupport(mesh.Corners, 0, mesh.Corners.Length, mesh.Center);
            return Sweep(new RoundedSupport(moving), moving.Center, direction, hull, mesh.Center, ref distance, out point, out normal);
        }

        var search = new TriangleSweep(moving, direction, mesh, distance);
        var box = moving.Bounds;
        mesh.Search(moving.Center, direction, distance, (box.Max - box.Min) * 0.5f, ref search);
        (distance, point, normal) = (search.Distance, search.Point, search.Normal);
        return search.Found;
    }

    private static bool Sweep<TMoving, TTarget>(TMoving moving, Vector3 from, Vector3 direction, TTarget target, Vector3 at, ref float distance, out Vector3 point, out Vector3 normal)
        where TMoving : ISupportMappable
        where TTarget : ISupportMappable
    {
        var way = new JVector(direction.X, direction.Y, direction.Z);
        var met = NarrowPhase.Sweep(target, moving, JQuaternion.Identity, ShapeTests.Between(at, from), way, out var pointOnTarget, out _, out var away, out var time);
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
                return MathF.Abs(place) <= half;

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

    /// <summary>Steps to the plane that keeps the shape behind it, again and again; for a convex shape no step goes too far.</summary>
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
            if (gap <= Touch)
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

    private struct TriangleRay(MeshShape mesh, Vector3 origin, Vector3 direction, float distance) : ITreeVisitor
    {
        public bool Found;
        public float Distance = distance;
        public Vector3 Normal;

        public float Visit(int item, float distance)
        {
            var first = mesh.Corners[item * 3];
            var (one, two) = (mesh.Corners[item * 3 + 1] - first, mesh.Corners[item * 3 + 2] - first);
            var across = Exact.Cross(direction, two);
            var facing = Exact.Dot(one, across);
            if (MathF.Abs(facing) < 1e-12f)
                return Distance;

            var offset = origin - first;
            var u = Exact.Dot(offset, across) / facing;
            var turned = Exact.Cross(offset, one);
            var v = Exact.Dot(direction, turned) / facing;
            var reached = Exact.Dot(two, turned) / facing;
            if (u < 0 || v < 0 || u + v > 1 || reached <= 0 || reached > Distance)
                return Distance;

            Found = true;
            Distance = reached;
            Normal = Exact.Direction(Exact.Cross(one, two), Vector3.UnitY);
            if (Exact.Dot(Normal, direction) > 0)
                Normal = -Normal;

            return Distance;
        }
    }

    private struct TriangleSweep(RoundedBox moving, Vector3 direction, MeshShape mesh, float distance) : ITreeVisitor
    {
        public bool Found;
        public float Distance = distance;
        public Vector3 Point;
        public Vector3 Normal;

        public float Visit(int item, float distance)
        {
            var first = item * 3;
            var center = (mesh.Corners[first] + mesh.Corners[first + 1] + mesh.Corners[first + 2]) / 3;
            var triangle = new HullSupport(mesh.Corners, first, 3, center);
            var reached = Distance;
            if (Sweep(new RoundedSupport(moving), moving.Center, direction, triangle, center, ref reached, out var point, out var normal))
                (Found, Distance, Point, Normal) = (true, reached, point, normal);

            return Distance;
        }
    }
}
