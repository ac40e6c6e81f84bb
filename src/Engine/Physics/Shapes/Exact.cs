using System.Numerics;

namespace Engine.Physics;

/// <summary>Vector products with a fixed order of operations, so that every machine computes the same bits.</summary>
internal static class Exact
{
    public static float Dot(Vector3 a, Vector3 b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;
    public static float Dot(Vector2 a, Vector2 b) => a.X * b.X + a.Y * b.Y;
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    public static float Length(Vector3 v) => MathF.Sqrt(Dot(v, v));
    public static float Length(Vector2 v) => MathF.Sqrt(Dot(v, v));

    public static Vector3 Cross(Vector3 a, Vector3 b) =>
        new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);

    /// <summary>The direction of a vector, or a fallback when the vector has no length.</summary>
    public static Vector3 Direction(Vector3 v, Vector3 otherwise)
    {
        var length = Length(v);
        return length > 1e-12f ? v / length : otherwise;
    }

    public static Vector2 OnGround(this Vector3 v) => new(v.X, v.Z);
}
