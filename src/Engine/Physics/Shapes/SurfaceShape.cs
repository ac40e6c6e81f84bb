using System.Numerics;
using Engine.Rendering;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>The triangles of a mesh as a thin surface, searchable by region and by ray.</summary>
internal sealed class SurfaceShape : MeshShape
{
    private BoundsTree _tree = new();

    /// <summary>Three corners for each triangle.</summary>
    private Vector3[] _corners = [];

    public override int PartCount => _corners.Length / 3;

    public override void Place(in Matrix4x4 toWorld, Mesh mesh)
    {
        var count = mesh.IndexCount / 3 * 3;
        if (_corners.Length != count)
            _corners = new Vector3[count];

        for (var i = 0; i < count; i++)
            _corners[i] = Vector3.Transform(mesh.Vertices[mesh.Indices[i]].Position, toWorld);

        _tree = new BoundsTree();
        Box = new Aabb(toWorld.Translation, toWorld.Translation);
        for (var i = 0; i < PartCount; i++)
        {
            var (a, b, c) = (_corners[i * 3], _corners[i * 3 + 1], _corners[i * 3 + 2]);
            var box = new Aabb(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            Box = i == 0 ? box : Box.With(box);
            _tree.Add(box, i);
        }
    }

    public override ReadOnlySpan<Vector3> CornersOf(int part) => _corners.AsSpan(part * 3, 3);

    public override bool Overlaps(in RoundedBox shape)
    {
        var search = new OverlapSearch(shape, this);
        _tree.Search(shape.Bounds, BoundsTree.AllLayers, ref search);
        return search.IsFound;
    }

    public override bool Ray(Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal)
    {
        var search = new RaySearch(_corners, origin, direction, distance);
        _tree.Search(origin, direction, distance, Vector3.Zero, BoundsTree.AllLayers, ref search);
        (distance, normal) = (search.Distance, search.Normal);
        return search.IsFound;
    }

    public override bool Sweep(in RoundedBox moving, Vector3 direction, ref float distance, out Vector3 point, out Vector3 normal)
    {
        var search = new SweepSearch(moving, direction, this, distance);
        var box = moving.Bounds;
        _tree.Search(moving.Center, direction, distance, (box.Max - box.Min) * 0.5f, BoundsTree.AllLayers, ref search);
        (distance, point, normal) = (search.Distance, search.Point, search.Normal);
        return search.IsFound;
    }

    public override Vector3 Nearest(Vector3 point)
    {
        var best = Box.Center;
        var bestDistance = float.MaxValue;
        for (var i = 0; i < PartCount; i++)
        {
            var candidate = Triangle.Nearest(point, CornersOf(i));
            var offset = candidate - point;
            var distance = Exact.Dot(offset, offset);
            if (distance < bestDistance)
                (best, bestDistance) = (candidate, distance);
        }

        return best;
    }

    private Vector3 CenterOf(int part) => (_corners[part * 3] + _corners[part * 3 + 1] + _corners[part * 3 + 2]) / 3;

    private HullSupport SupportOf(int part) => new(_corners, part * 3, 3, CenterOf(part));

    private struct OverlapSearch(RoundedBox shape, SurfaceShape surface) : ITreeVisitor
    {
        public bool IsFound;

        public float Visit(int item, float distance)
        {
            if (IsFound)
                return 0;

            if (shape.IsBall)
            {
                var offset = Triangle.Nearest(shape.Center, surface.CornersOf(item)) - shape.Center;
                IsFound = Exact.Dot(offset, offset) <= shape.Radius * shape.Radius;
                return 0;
            }

            var way = ShapeTests.Between(shape.Center, surface.CenterOf(item));
            IsFound = NarrowPhase.Overlap(new RoundedSupport(shape), surface.SupportOf(item), JQuaternion.Identity, way);
            return 0;
        }
    }

    private struct RaySearch(Vector3[] corners, Vector3 origin, Vector3 direction, float distance) : ITreeVisitor
    {
        public bool IsFound;
        public float Distance = distance;
        public Vector3 Normal;

        public float Visit(int item, float distance)
        {
            if (Triangle.Ray(corners.AsSpan(item * 3, 3), origin, direction, ref Distance, out var normal))
                (IsFound, Normal) = (true, normal);

            return Distance;
        }
    }

    private struct SweepSearch(RoundedBox moving, Vector3 direction, SurfaceShape surface, float distance) : ITreeVisitor
    {
        public bool IsFound;
        public float Distance = distance;
        public Vector3 Point;
        public Vector3 Normal;

        public float Visit(int item, float distance)
        {
            if (ShapeCasts.Sweep(moving, direction, surface.SupportOf(item), surface.CenterOf(item), ref Distance, out var point, out var normal))
                (IsFound, Point, Normal) = (true, point, normal);

            return Distance;
        }
    }
}
