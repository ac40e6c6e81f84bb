using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Scales the design size, for which all screens are made, to the window.</summary>
public static class ScreenScale
{
    public const float DesignWidth = 2202;
    public const float DesignHeight = 1125;

    /// <summary>Height of the window, in design units, from which on content grows. Windows of 16:9 stay below it.</summary>
    private const float LeastHeight = 1250;

    private const float LargestGrowth = 1.7f;

    /// <summary>Screen pixels per design unit; the whole design size always fits.</summary>
    public static float Of(Screen screen) => MathF.Min(screen.Width / DesignWidth, screen.Height / DesignHeight);

    /// <summary>The window's size in design units.</summary>
    public static Vector2 SizeOf(Screen screen) => screen.Size / Of(screen);

    /// <summary>
    /// Returns the factor by which content of the given width grows in a window, whose size is in design units. In square and upright
    /// windows, the design is as wide as the window, and its texts are small.
    /// </summary>
    public static float FindGrowth(Vector2 window, float width) => Math.Clamp(MathF.Min(window.Y / LeastHeight, window.X / width), 1, LargestGrowth);
}
