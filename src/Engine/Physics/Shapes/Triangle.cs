using System.Numerics;

namespace Engine.Physics;

/// <summary>Geometric tests for single triangles.</summary>
internal static class Triangle
{
    public static Vector3 Nearest(Vector3 point, ReadOnlySpan<Vector3> corners)
    {
        var (a, b, c) = (corners[0], corners[1], corners[2]);
        var (ab, ac, ap) = (b - a, c - a, point - a);
        var (abOfA, acOfA) = (Exact.Dot(ab, ap), Exact.Dot(ac, ap));
        if (abOfA <= 0 && acOfA <= 0)
            return a;

        var (abOfB, acOfB) = (Exact.Dot(ab, point - b), Exact.Dot(ac, point - b));
        if (abOfB >= 0 && acOfB <= abOfB)
            return b;

        var besideC = abOfA * acOfB - abOfB * acOfA;
        if (besideC <= 0 && abOfA >= 0 && abOfB <= 0)
            return a + ab * (abOfA / (abOfA - abOfB));

        var (abOfC, acOfC) = (Exact.Dot(ab, point - c), Exact.Dot(ac, point - c));
        if (acOfC >= 0 && abOfC <= acOfC)
            return c;

        var besideB = abOfC * acOfA - abOfA * acOfC;
        if (besideB <= 0 && acOfA >= 0 && acOfC <= 0)
            return a + ac * (acOfA / (acOfA - acOfC));

        var besideA = abOfB * acOfC - abOfC * acOfB;
        if (besideA <= 0 && acOfB >= abOfB && abOfC >= acOfC)
            return b + (c - b) * ((acOfB - abOfB) / (acOfB - abOfB + abOfC - acOfC));

        var scale = 1 / (besideA + besideB + besideC);
        return a + ab * (besideB * scale) + ac * (besideC * scale);
    }

    /// <summary>Finds the point where a ray passes through a triangle, from either side; the normal faces the ray.</summary>
    public static bool Ray(ReadOnlySpan<Vector3> corners, Vector3 origin, Vector3 direction, ref float distance, out Vector3 normal)
    {
        normal = default;
        var (one, two) = (corners[1] - corners[0], corners[2] - corners[0]);
        var across = Exact.Cross(direction, two);
        var facing = Exact.Dot(one, across);
        if (MathF.Abs(facing) < 1e-12f)
            return false;

        var offset = origin - corners[0];
        var turned = Exact.Cross(offset, one);
        var (u, v) = (Exact.Dot(offset, across) / facing, Exact.Dot(direction, turned) / facing);
        var reached = Exact.Dot(two, turned) / facing;
        if (u < 0 || v < 0 || u + v > 1 || reached <= 0 || reached > distance)
            return false;

        distance = reached;
        normal = Exact.Direction(Exact.Cross(one, two), Vector3.UnitY);
        if (Exact.Dot(normal, direction) > 0)
            normal = -normal;

        return true;
    }
}
