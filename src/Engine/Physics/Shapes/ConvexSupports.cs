/*
 * Gives the collision algorithms the farthest point of a shape in a given direction.
 * RoundedSupport computes it from half extents and radius, while HullSupport searches a range of
 * corners. Both return it relative to a centre, which is why both report the origin as theirs.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>The support function of a rounded box around its own centre, for the general collision algorithms.</summary>
internal readonly struct RoundedSupport(in RoundedBox box) : ISupportMappable
{
    private readonly RoundedBox _box = box;

    public void SupportMap(in JVector direction, out JVector result)
    {
        var towards = new Vector3(direction.X, direction.Y, direction.Z);
        // Each axis adds its half extent with the sign of the dot product: with Half.X 2 and a dot
        // of -0.3, the point goes -2 along AxisX.
        var point = _box.AxisX * MathF.CopySign(_box.Half.X, Exact.Dot(towards, _box.AxisX))
            + _box.AxisY * MathF.CopySign(_box.Half.Y, Exact.Dot(towards, _box.AxisY))
            + _box.AxisZ * MathF.CopySign(_box.Half.Z, Exact.Dot(towards, _box.AxisZ));
        if (_box.Radius > 0)
            point += Exact.Direction(towards, Vector3.Zero) * _box.Radius;

        result = new JVector(point.X, point.Y, point.Z);
    }

    public void GetCenter(out JVector point) => point = default;
}

/// <summary>The support function of a convex hull, relative to a centre, for the general collision algorithms.</summary>
internal readonly struct HullSupport(Vector3[] corners, int first, int count, Vector3 center) : ISupportMappable
{
    public void SupportMap(in JVector direction, out JVector result)
    {
        var towards = new Vector3(direction.X, direction.Y, direction.Z);
        // Reads a corner before the loop, so count must be at least 1.
        var best = corners[first];
        var reach = Exact.Dot(best, towards);
        for (var i = first + 1; i < first + count; i++)
        {
            var distance = Exact.Dot(corners[i], towards);
            if (distance <= reach)
                continue;

            reach = distance;
            best = corners[i];
        }

        // Subtracting after the search is enough, because shifting all corners equally does not
        // change which is farthest.
        best -= center;
        result = new JVector(best.X, best.Y, best.Z);
    }

    public void GetCenter(out JVector point) => point = default;
}
