using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A capsule whose two round ends may have different radii; the shape of limbs.</summary>
public sealed record Cone(Vector3 From, Vector3 To, float FromRadius, float ToRadius) : Shape
{
    public override Bounds Bounds =>
        new Bounds(From, new Vector3(FromRadius)).Encapsulate(new Bounds(To, new Vector3(ToRadius)));

    public override float Distance(Vector3 point)
    {
        var axis = To - From;
        var along = Math.Clamp(Vector3.Dot(point - From, axis) / MathF.Max(axis.LengthSquared(), 1e-9f), 0, 1);
        return Vector3.Distance(point, From + axis * along) - (FromRadius + (ToRadius - FromRadius) * along);
    }

    public override Shape Mirrored() => this with { From = Mirror(From), To = Mirror(To) };
}
