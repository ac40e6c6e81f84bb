using System.Numerics;

namespace Engine.Navigation;

/// <summary>An outline on the ground with its area type.</summary>
internal sealed class Patch
{
    private const float CellSize = 8;

    public Patch(Vector2[] outline, int area)
    {
        Outline = outline;
        Area = area;
        (Min, Max) = (outline[0], outline[0]);
        foreach (var corner in outline)
            (Min, Max) = (Vector2.Min(Min, corner), Vector2.Max(Max, corner));
    }

    public Vector2[] Outline { get; }
    public int Area { get; }
    public Vector2 Min { get; }
    public Vector2 Max { get; }

    /// <summary>The row of the patch in an order that runs through the ground row by row, in alternating directions.</summary>
    public int Row => (int)MathF.Floor((Min.Y + Max.Y) / (2 * CellSize));
    public float Column => (Row & 1) == 0 ? Min.X : -Min.X;

    public bool Contains(Vector2 point)
    {
        var isInside = false;
        for (int i = 0, j = Outline.Length - 1; i < Outline.Length; j = i++)
        {
            var (a, b) = (Outline[i], Outline[j]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                isInside = !isInside;
        }

        return isInside;
    }
}
