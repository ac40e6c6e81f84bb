namespace Engine.Desktop;

/// <summary>Initial settings of the window.</summary>
public sealed record WindowOptions
{
    public string Title { get; init; } = AppDomain.CurrentDomain.FriendlyName;
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// <summary>The colour of the window until the first frame is displayed.</summary>
    public Color Background { get; init; } = Color.Black;

    public bool VerticalSync { get; init; } = true;

    /// <summary>Remembers the window's size, and whether it was maximised or filled the screen; null to open it the same way each time.</summary>
    public PreferenceStore? Memory { get; init; }

    /// <summary>Whether to render to memory even if there is a display.</summary>
    public bool Offscreen { get; init; }
}
