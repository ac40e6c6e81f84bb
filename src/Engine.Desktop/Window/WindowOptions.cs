namespace Engine.Desktop;

/// <summary>How the window opens.</summary>
public sealed record WindowOptions
{
    public string Title { get; init; } = AppDomain.CurrentDomain.FriendlyName;
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// <summary>What fills the window until there is a first picture.</summary>
    public Color Background { get; init; } = Color.Black;

    public bool FullScreen { get; init; }
    public bool VerticalSync { get; init; } = true;

    /// <summary>Draws into memory even where there is a display.</summary>
    public bool Offscreen { get; init; }
}
