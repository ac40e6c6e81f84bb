using System.Numerics;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Scales the design size, for which all screens are made, to the window.</summary>
public static class ScreenScale
{
    public const float DesignWidth = 2202;
    public const float DesignHeight = 1125;

    /// <summary>Screen pixels per design unit; the whole design size always fits.</summary>
    public static float Of(Screen screen) => MathF.Min(screen.Width / DesignWidth, screen.Height / DesignHeight);

    /// <summary>The window's size in design units.</summary>
    public static Vector2 SizeOf(Screen screen) => screen.Size / Of(screen);
}
