namespace Engine;

/// <summary>Smooth noise over a plane, the same on every machine.</summary>
public static class Perlin
{
    /// <summary>A value from 0 to 1 that changes gently with the position; it is 0.5 at all whole numbers.</summary>
    public static float Noise(double x, double y)
    {
        var left = Math.Floor(x);
        var bottom = Math.Floor(y);
        var (column, row) = ((int)left, (int)bottom);
        var (dx, dy) = ((float)(x - left), (float)(y - bottom));
        var (across, up) = (Fade(dx), Fade(dy));
        var low = Lerp(Slope(column, row, dx, dy), Slope(column + 1, row, dx - 1, dy), across);
        var high = Lerp(Slope(column, row + 1, dx, dy - 1), Slope(column + 1, row + 1, dx - 1, dy - 1), across);

        // Slopes of length 1 give at most the square root of 0.5.
        return Math.Clamp(0.5f + Lerp(low, high, up) * 0.70710678f, 0, 1);
    }

    private static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private static float Lerp(float from, float to, float share) => from + (to - from) * share;

    /// <summary>The value that one corner's slope, in one of eight directions, gives to a point near it.</summary>
    private static float Slope(int column, int row, float dx, float dy)
    {
        const float diagonal = 0.70710678f;
        var bits = (uint)column * 0x9E3779B1u ^ (uint)row * 0x85EBCA77u;
        bits = (bits ^ (bits >> 15)) * 0x2C1B3C6Du;
        bits = (bits ^ (bits >> 12)) * 0x297A2D39u;
        return (bits >> 29) switch
        {
            0 => dx,
            1 => -dx,
            2 => dy,
            3 => -dy,
            4 => (dx + dy) * diagonal,
            5 => (dx - dy) * diagonal,
            6 => (dy - dx) * diagonal,
            _ => (-dx - dy) * diagonal,
        };
    }
}
