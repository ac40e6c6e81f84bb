using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// A box (the core) with a rounded rim in world space. It stands for boxes (no rim), spheres (a point as core) and capsules (a line as
/// core).
/// </summary>
internal readonly struct RoundedBox
{
    public readonly Vector3 Center;
    public readonly Vector3 AxisX;
    public readonly Vector3 AxisY;
    public readonly Vector3 AxisZ;

    /// <summary>Half the size of the core on each axis.</summary>
    public readonly Vector3 Half;

    /// <summary>The thickness of the rounded rim around the core.</summary>
    public readonly float Radius;

    /// <summary>Whether the core stands upright, so that heights and distances on the ground can be computed separately.</summary>
    public readonly bool IsUpright;

    private RoundedBox(Vector3 center, Vector3 axisX, Vector3 axisY, Vector3 axisZ, Vector3 half, float radius)
    {
        Center = center;
        AxisX = axisX;
        AxisY = axisY;
        AxisZ = axisZ;
        Half = half;
        Radius = radius;
        IsUpright = half == Vector3.Zero || MathF.Abs(axisY.Y) > 0.99999f;
    }

    public bool IsBall => Half == Vector3.Zero;
    public bool IsUprightLine => IsUpright && Half.X == 0 && Half.Z == 0;
    public float Bottom => Center.Y - Half.Y;
    public float Top => Center.Y + Half.Y;

    /// <summary>The axis-aligned box around the shape.</summary>
    public Aabb Bounds
    {
        get
        {
            var reach = Vector3.Abs(AxisX) * Half.X + Vector3.Abs(AxisY) * Half.Y + Vector3.Abs(AxisZ) * Half.Z + new Vector3(Radius);
            return new Aabb(Center - reach, Center + reach);
        }
    }

    public static RoundedBox Ball(Vector3 center, float radius) =>
        new(center, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, Vector3.Zero, radius);

    public static RoundedBox Box(Vector3 center, Vector3 half, Quaternion rotation)
    {
        var turn = Matrix4x4.CreateFromQuaternion(rotation);
        return new RoundedBox(center, Row(turn.M11, turn.M12, turn.M13), Row(turn.M21, turn.M22, turn.M23), Row(turn.M31, turn.M32, turn.M33), Vector3.Abs(half), 0);
    }

    /// <summary>Creates a shape of the given size in world units around a point of an object's local space.</summary>
    public static RoundedBox Placed(in Matrix4x4 toWorld, Vector3 point, Vector3 half, float radius)
    {
        var x = Row(toWorld.M11, toWorld.M12, toWorld.M13);
        var y = Row(toWorld.M21, toWorld.M22, toWorld.M23);
        var z = Row(toWorld.M31, toWorld.M32, toWorld.M33);
        return new RoundedBox(
            x * point.X + y * point.Y + z * point.Z + toWorld.Translation,
            Exact.Direction(x, Vector3.UnitX),
            Exact.Direction(y, Vector3.UnitY),
            Exact.Direction(z, Vector3.UnitZ),
            half,
            radius);
    }

    /// <summary>The scale of an object's three axes in the world.</summary>
    public static Vector3 ScaleOf(in Matrix4x4 toWorld) => new(
        Exact.Length(Row(toWorld.M11, toWorld.M12, toWorld.M13)),
        Exact.Length(Row(toWorld.M21, toWorld.M22, toWorld.M23)),
        Exact.Length(Row(toWorld.M31, toWorld.M32, toWorld.M33)));

    public RoundedBox Moved(Vector3 by) => new(Center + by, AxisX, AxisY, AxisZ, Half, Radius);

    public RoundedBox Inflated(float by) => new(Center, AxisX, AxisY, AxisZ, Half, Radius + by);

    /// <summary>The point of the core nearest to a given point.</summary>
    public Vector3 NearestOnCore(Vector3 point)
    {
        if (IsBall)
            return Center;

        var offset = point - Center;
        return Center
            + AxisX * Math.Clamp(Exact.Dot(offset, AxisX), -Half.X, Half.X)
            + AxisY * Math.Clamp(Exact.Dot(offset, AxisY), -Half.Y, Half.Y)
            + AxisZ * Math.Clamp(Exact.Dot(offset, AxisZ), -Half.Z, Half.Z);
    }

    /// <summary>The point of the whole shape nearest to a given point; a point inside the shape is returned unchanged.</summary>
    public Vector3 Nearest(Vector3 point)
    {
        var core = NearestOnCore(point);
        var offset = point - core;
        var distance = Exact.Length(offset);
        return distance <= Radius ? point : core + offset * (Radius / distance);
    }

    private static Vector3 Row(float x, float y, float z) => new(x, y, z);
}
