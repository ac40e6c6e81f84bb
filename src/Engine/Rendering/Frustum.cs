using System.Numerics;

namespace Engine.Rendering;

/// <summary>The six planes of a view frustum.</summary>
public readonly struct Frustum
{
    private readonly Vector4 _left, _right, _bottom, _top, _near, _far;

    /// <param name="matrix">From the world to clip space, with a depth from 0 to 1.</param>
    public Frustum(in Matrix4x4 matrix)
    {
        var x = new Vector4(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        var y = new Vector4(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        var z = new Vector4(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        var w = new Vector4(matrix.M14, matrix.M24, matrix.M34, matrix.M44);
        (_left, _right, _bottom, _top, _near, _far) = (w + x, w - x, w + y, w - y, z, w - z);
    }

    public bool Intersects(in Bounds bounds) =>
        IsInFront(_left, bounds) && IsInFront(_right, bounds) && IsInFront(_bottom, bounds)
        && IsInFront(_top, bounds) && IsInFront(_far, bounds) && IsInFront(_near, bounds);

    /// <summary>
    /// Like <see cref="Intersects"/> without the near plane, because objects between the light and the view cast shadows into it.
    /// </summary>
    public bool IntersectsFromAnywhereNear(in Bounds bounds) =>
        IsInFront(_left, bounds) && IsInFront(_right, bounds) && IsInFront(_bottom, bounds)
        && IsInFront(_top, bounds) && IsInFront(_far, bounds);

    private static bool IsInFront(Vector4 plane, in Bounds bounds)
    {
        var normal = plane.AsVector3();
        return Vector3.Dot(normal, bounds.Center) + plane.W + Vector3.Dot(Vector3.Abs(normal), bounds.Extents) >= 0;
    }
}
