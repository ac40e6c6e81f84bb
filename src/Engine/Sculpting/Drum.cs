using System.Numerics;

namespace Engine.Sculpting;

/// <summary>A cylinder or truncated cone with flat ends and rounded edges, for drums, roofs and the branches of pines.</summary>
public sealed record Drum(Vector3 From, Vector3 To, float FromRadius, float ToRadius, float Rounding) : Shape
{
    public override Bounds Bounds
    {
        get
        {
            var radius = new Vector3(MathF.Max(FromRadius, ToRadius));
            return new Bounds(From, radius).Encapsulate(new Bounds(To, radius));
        }
    }

    public override float Distance(Vector3 point)
    {
        var axis = To - From;
        var length = axis.Length();
        axis /= length;
        var height = Vector3.Dot(point - From, axis);
        var outward = (point - From - axis * height).Length();

        // The shape is symmetric around its axis, so the distance is computed in 2D: to the slanted side, and to the ends.
        var (from, to) = (MathF.Max(0, FromRadius - Rounding), MathF.Max(0, ToRadius - Rounding));
        var (low, high) = (Rounding, MathF.Max(Rounding, length - Rounding));
        var end = new Vector2(MathF.Max(0, outward - (height < (low + high) / 2 ? from : to)), MathF.Abs(height - (low + high) / 2) - (high - low) / 2);
        var slant = new Vector2(to - from, high - low);
        var along = Math.Clamp(Vector2.Dot(new Vector2(outward - from, height - low), slant) / slant.LengthSquared(), 0, 1);
        var side = new Vector2(outward - from, height - low) - slant * along;
        var isInside = side.X < 0 && end.Y < 0;
        return (isInside ? -1 : 1) * MathF.Sqrt(MathF.Min(side.LengthSquared(), end.LengthSquared())) - Rounding;
    }

    public override Shape Mirrored() => this with { From = Mirror(From), To = Mirror(To) };
}
