using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Engine.Physics;

/// <summary>Overlap tests between two shapes.</summary>
internal static class ShapeTests
{
    public static bool Overlap(in RoundedBox a, in RoundedBox b)
    {
        var reach = a.Radius + b.Radius;
        if (a.IsBall)
            return IsWithin(a.Center - b.NearestOnCore(a.Center), reach);

        if (b.IsBall)
            return IsWithin(b.Center - a.NearestOnCore(b.Center), reach);

        if (a.IsUprightLine && b.IsUpright)
            return OverlapUpright(a, b, reach);

        if (b.IsUprightLine && a.IsUpright)
            return OverlapUpright(b, a, reach);

        return NarrowPhase.Overlap(new RoundedSupport(a), new RoundedSupport(b), JQuaternion.Identity, Between(a.Center, b.Center));
    }

    /// <summary>The vector from one centre to another. Relative coordinates stay small, and therefore exact, far from the origin.</summary>
    public static JVector Between(Vector3 from, Vector3 to) => new(to.X - from.X, to.Y - from.Y, to.Z - from.Z);

    /// <summary>Tests an upright line against an upright core, with separate distances in height and on the ground.</summary>
    private static bool OverlapUpright(in RoundedBox line, in RoundedBox other, float reach)
    {
        var height = MathF.Max(0, MathF.Max(line.Bottom - other.Top, other.Bottom - line.Top));
        if (height > reach)
            return false;

        var level = new Vector3(line.Center.X, other.Center.Y, line.Center.Z);
        var ground = level - other.NearestOnCore(level);
        return ground.X * ground.X + ground.Z * ground.Z + height * height <= reach * reach;
    }

    private static bool IsWithin(Vector3 offset, float reach) => Exact.Dot(offset, offset) <= reach * reach;
}
