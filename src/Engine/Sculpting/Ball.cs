/*
 * Defines an ellipsoid whose distance is an estimate, computed in its own unrotated space.
 */
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>An ellipsoid.</summary>
public sealed record Ball(Vector3 Center, Vector3 Radii, Quaternion Turn) : Shape
{
    public override Bounds Bounds
    {
        get
        {
            var turn = Matrix4x4.CreateFromQuaternion(Turn);
            return new Bounds(Vector3.Zero, Radii).Transform(turn) with { Center = Center };
        }
    }

    public override float Distance(Vector3 point)
    {
        var local = point - Center;
        if (!Turn.IsIdentity)
            local = Vector3.Transform(local, Quaternion.Conjugate(Turn));

        // Exact for a sphere: with radius 2 and a point 3 from the centre, 1.5 * 0.5 / 0.75 gives
        // 1. At the centre the slope is zero, so the smallest radius is returned as the depth
        // instead of dividing.
        var byRadius = (local / Radii).Length();
        var slope = (local / (Radii * Radii)).Length();
        return slope < 1e-6f ? -MathF.Min(Radii.X, MathF.Min(Radii.Y, Radii.Z)) : byRadius * (byRadius - 1) / slope;
    }

    public override Shape Mirrored() => this with { Center = Mirror(Center), Turn = new Quaternion(Turn.X, -Turn.Y, -Turn.Z, Turn.W) };
}
