/*
 * Measures distance to a segment whose radius changes linearly between its ends.
 */
using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A capsule whose two round ends may have different radii; the shape of limbs.</summary>
public sealed record Cone(Vector3 From, Vector3 To, float FromRadius, float ToRadius) : Shape
{
    public override Bounds Bounds =>
        new Bounds(From, new Vector3(FromRadius)).Encapsulate(new Bounds(To, new Vector3(ToRadius)));

    public override float Distance(Vector3 point) => Distance(point, From, To, FromRadius, ToRadius);

    public static float Distance(Vector3 point, Vector3 from, Vector3 to, float fromRadius, float toRadius)
    {
        var axis = to - from;
        // Halfway between radii 1 and 0.5, along is 0.5 and the radius 0.75. If both ends
        // coincide, the minimum divisor prevents 0 / 0, and the shape becomes a ball of
        // FromRadius.
        var along = Math.Clamp(Vector3.Dot(point - from, axis) / MathF.Max(axis.LengthSquared(), 1e-9f), 0, 1);
        return Vector3.Distance(point, from + axis * along) - (fromRadius + (toRadius - fromRadius) * along);
    }

    public override Shape Mirrored() => this with { From = Mirror(From), To = Mirror(To) };
}
