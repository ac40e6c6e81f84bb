namespace Game.Platform.Dialogs;

/// <summary>An emergency message to all running games.</summary>
public sealed class PanicSystemConfig
{
    public bool Enabled { get; set; }
    public string Title { get; set; } = "";
    public string Message { get; set; } = "";

    /// <summary>The page that the positive button opens; empty for a message without a link.</summary>
    public string RedirectToUrl { get; set; } = "";

    public string PositiveButton { get; set; } = "";
    public string NegativeButton { get; set; } = "";
}
