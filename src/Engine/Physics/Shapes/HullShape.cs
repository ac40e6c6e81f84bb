using System.Numerics;
using Engine.Rendering;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>The convex hull of a mesh, simplified to the vertices that are outermost in one of many directions.</summary>
internal sealed class HullShape : MeshShape
{
    private static readonly Vector3[] Directions = FindDirections();

    private readonly List<int> _chosen = [];
    private Vector3[] _corners = [];

    public override int PartCount => 1;

    private HullSupport Support => new(_corners, 0, _corners.Length, Box.Center);

    public override void Place(in Matrix4x4 toWorld, Mesh mesh)
    {
        _chosen.Clear();
        foreach (var direction in Directions)
        {
            var (best, reach) = (-1, float.NegativeInfinity);
            for (var i = 0; i < mesh.VertexCount; i++)
            {
                var distance = Exact.Dot(mesh.Vertices[i].Position, direction);
                if (distance > reach)
                    (best, reach) = (i, distance);
            }

            if (best >= 0 && !_chosen.Contains(best))
                _chosen.Add(best);
        }

        if (_corners.Length != _chosen.Count)
            _corners = new Vector3[_chosen.Count];

        Box = new Aabb(toWorld.Translation, toWorld.Translation);
        for (var i = 0; i < _corners.Length; i++)
        {
            var corner = Vector3.Transform(mesh.Vertices[_chosen[i]].Position, toWorld);
            _corners[i] = corner;
            Box = i == 0 ? new Aabb(corner, corner) : Box.With(new Aabb(corner, corner));
        }
    }

    public override ReadOnlySpan<Vector3> CornersOf(int part) => _corners;

    public override bool Overlaps(in RoundedBox shape) =>
        _corners.Length > 0
        && shape.Bounds.Touches(Box)
        && NarrowPhase.Overlap(new RoundedSupport(shape), Support, JQuaternion.Identity, ShapeTests.Between(shape.Center, Box.Center));

    public override bool Ray(Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal)
    {
        normal = default;
        if (_corners.Length == 0)
            return false;

        var way = new JVector(direction.X, direction.Y, direction.Z);
        var isHit = NarrowPhase.RayCast(Support, ShapeTests.Between(Box.Center, origin), way, out var reached, out var face);
        if (!isHit || reached <= 0 || reached > distance)
            return false;

        distance = reached;
        normal = new Vector3(face.X, face.Y, face.Z);
        return true;
    }

    public override bool Sweep(in RoundedBox moving, Vector3 direction, ref float distance, out Vector3 point, out Vector3 normal)
    {
        (point, normal) = (default, default);
        return _corners.Length > 0 && ShapeCasts.Sweep(moving, direction, Support, Box.Center, ref distance, out point, out normal);
    }

    public override Vector3 Nearest(Vector3 point)
    {
        if (_corners.Length == 0)
            return Box.Center;

        var dot = new RoundedSupport(RoundedBox.Ball(point, 0));
        var isOutside = NarrowPhase.Distance(Support, dot, JQuaternion.Identity, ShapeTests.Between(Box.Center, point), out var nearest, out _, out _, out _);
        return isOutside ? Box.Center + new Vector3(nearest.X, nearest.Y, nearest.Z) : point;
    }

    /// <summary>98 directions with integer coordinates, spread evenly.</summary>
    private static Vector3[] FindDirections()
    {
        var directions = new List<Vector3>();
        for (var x = -2; x <= 2; x++)
        {
            for (var y = -2; y <= 2; y++)
            {
                for (var z = -2; z <= 2; z++)
                {
                    if ((x | y | z) % 2 != 0)
                        directions.Add(new Vector3(x, y, z));
                }
            }
        }

        return [.. directions];
    }
}
