using Engine.Rendering;
using Engine.Ui;

namespace Game.Platform.Ui;

/// <summary>Compares the proportions of the window with those for which the screens are designed.</summary>
public static partial class ScreenSettings
{
    [Dependency] private static partial Screen Screen { get; }

    /// <summary>Whether the window is wider than the design, which is then centred.</summary>
    public static bool IsExceededMaxScreenAspectRatio() => ScreenScale.DesignHeight * Screen.Width > ScreenScale.DesignWidth * Screen.Height;

    /// <summary>The width of the window beyond that of the design, in design units.</summary>
    public static float GetExceededWidth() => IsExceededMaxScreenAspectRatio() ? ScreenScale.SizeOf(Screen).X - ScreenScale.DesignWidth : 0;
}
