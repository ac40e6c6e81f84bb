using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Physics;

/// <summary>An axis-aligned bounding box (AABB) by two corners, the form in which the search tree compares boxes fastest.</summary>
internal readonly record struct Aabb(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) * 0.5f;

    /// <summary>Half the surface area, which the search tree keeps small.</summary>
    public float Cost
    {
        get
        {
            var size = Max - Min;
            return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
        }
    }

    public Aabb Grown(float margin) => new(Min - new Vector3(margin), Max + new Vector3(margin));
    public Aabb Grown(Vector3 margin) => new(Min - margin, Max + margin);
    public Aabb With(in Aabb other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public bool Contains(in Aabb other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Min.Z <= other.Min.Z
        && Max.X >= other.Max.X && Max.Y >= other.Max.Y && Max.Z >= other.Max.Z;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Touches(in Aabb other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X
        && Min.Z <= other.Max.Z && Max.Z >= other.Min.Z
        && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y;

    /// <summary>Whether a ray enters the box within a distance; takes the inverse of the ray's direction.</summary>
    public bool IsHit(Vector3 origin, Vector3 inverse, float distance)
    {
        var near = (Min - origin) * inverse;
        var far = (Max - origin) * inverse;
        var enter = Vector3.Min(near, far);
        var leave = Vector3.Max(near, far);
        var first = MathF.Max(MathF.Max(enter.X, enter.Y), MathF.Max(enter.Z, 0));
        var last = MathF.Min(MathF.Min(leave.X, leave.Y), MathF.Min(leave.Z, distance));
        return first <= last;
    }
}
