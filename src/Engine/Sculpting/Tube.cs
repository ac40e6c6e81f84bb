using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A round line through points, thinner at both ends: mouths, whiskers, stripes.</summary>
public sealed record Tube(Vector3[] Points, float Radius) : Shape
{
    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(Points[0], default);
            foreach (var point in Points)
                bounds = bounds.Encapsulate(point);

            return bounds.Expand(Radius);
        }
    }

    public override float Distance(Vector3 point)
    {
        var nearest = float.MaxValue;
        for (var i = 1; i < Points.Length; i++)
            nearest = MathF.Min(nearest, Cone.Distance(point, Points[i - 1], Points[i], Radius, Radius));

        return nearest;
    }

    public override Shape Mirrored() => this with { Points = [.. Points.Select(Mirror)] };
}
