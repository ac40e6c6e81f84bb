using Engine.Rendering;
using Engine.Ui;

namespace Game.Platform.Ui;

/// <summary>How the window differs from the one that the screens are designed for.</summary>
public static partial class ScreenSettings
{
    [Dependency] private static partial Screen Screen { get; }

    /// <summary>The window is wider than the design, which then stands in its middle.</summary>
    public static bool IsExceededMaxScreenAspectRatio() => ScreenScale.DesignHeight * Screen.Width > ScreenScale.DesignWidth * Screen.Height;

    /// <summary>How much wider, in design units.</summary>
    public static float GetExceededWidth() => IsExceededMaxScreenAspectRatio() ? ScreenScale.SizeOf(Screen).X - ScreenScale.DesignWidth : 0;
}
