using System.Numerics;

namespace Engine.Navigation;

/// <summary>A ground point in whole millimetres, so that side tests are exact.</summary>
internal readonly record struct GridPoint(int X, int Y)
{
    private const float PerUnit = 1000;

    public static GridPoint From(Vector2 point) =>
        new((int)MathF.Round(point.X * PerUnit), (int)MathF.Round(point.Y * PerUnit));

    public Vector2 ToGround() => new(X / PerUnit, Y / PerUnit);

    /// <summary>Positive when a point lies to the left of the line from a to b, zero on the line.</summary>
    public static long Side(GridPoint a, GridPoint b, GridPoint point) =>
        (long)(b.X - a.X) * (point.Y - a.Y) - (long)(b.Y - a.Y) * (point.X - a.X);

    /// <summary>Whether a point lies inside the circle through three others that run counter-clockwise.</summary>
    public static bool IsInCircle(GridPoint a, GridPoint b, GridPoint c, GridPoint point)
    {
        long ax = a.X - point.X, ay = a.Y - point.Y;
        long bx = b.X - point.X, by = b.Y - point.Y;
        long cx = c.X - point.X, cy = c.Y - point.Y;
        var sum = Math.BigMul(ax * ax + ay * ay, bx * cy - cx * by)
            + Math.BigMul(bx * bx + by * by, cx * ay - ax * cy)
            + Math.BigMul(cx * cx + cy * cy, ax * by - bx * ay);
        return sum > 0;
    }

    /// <summary>The intersection of two crossing lines, rounded to the nearest grid point.</summary>
    public static GridPoint Crossing(GridPoint a, GridPoint b, GridPoint c, GridPoint d)
    {
        var (before, after) = (Side(a, b, c), Side(a, b, d));
        var share = before / (double)(before - after);
        return new GridPoint((int)Math.Round(c.X + (d.X - c.X) * share), (int)Math.Round(c.Y + (d.Y - c.Y) * share));
    }
}
