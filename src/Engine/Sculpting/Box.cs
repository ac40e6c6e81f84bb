/*
 * Defines a rotated box with an exact signed distance, negative inside, whose rounding stays
 * within Extents.
 */
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A box with rounded edges.</summary>
public sealed record Box(Vector3 Center, Vector3 Extents, float Rounding, Quaternion Turn) : Shape
{
    public override Bounds Bounds
    {
        get
        {
            var turn = Matrix4x4.CreateFromQuaternion(Turn);
            return new Bounds(Vector3.Zero, Extents).Transform(turn) with { Center = Center };
        }
    }

    public override float Distance(Vector3 point)
    {
        var local = point - Center;
        if (!Turn.IsIdentity)
            local = Vector3.Transform(local, Quaternion.Conjugate(Turn));

        // The box is shrunk by Rounding here and grown again by the final subtraction. With
        // extents 1 and rounding 0.2, the point (2, 0, 0) gives 1.2 outside, minus 0.2, so 1.
        var outside = Vector3.Abs(local) - Extents + new Vector3(Rounding);
        return Vector3.Max(outside, Vector3.Zero).Length() + MathF.Min(0, MathF.Max(outside.X, MathF.Max(outside.Y, outside.Z))) - Rounding;
    }

    public override Shape Mirrored() => this with { Center = Mirror(Center), Turn = new Quaternion(Turn.X, -Turn.Y, -Turn.Z, Turn.W) };
}
