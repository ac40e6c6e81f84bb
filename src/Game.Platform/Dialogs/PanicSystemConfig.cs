namespace Game.Platform.Dialogs;

/// <summary>A message from the makers to every running game.</summary>
public sealed class PanicSystemConfig
{
    public bool Enabled { get; set; }
    public string Title { get; set; } = "";
    public string Message { get; set; } = "";

    /// <summary>The page that the positive button opens; empty for a mere message.</summary>
    public string RedirectToUrl { get; set; } = "";

    public string PositiveButton { get; set; } = "";
    public string NegativeButton { get; set; } = "";
}
