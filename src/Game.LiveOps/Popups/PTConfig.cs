using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>What a <see cref="PopupTool"/> is built from.</summary>
public sealed record PTConfig
{
    /// <summary>The address of the popup service.</summary>
    public required string ApiUrl { get; init; }

    /// <summary>The number that the service knows this game by.</summary>
    public required int GameId { get; init; }

    public required string PlayerId { get; init; }

    /// <summary>Draws the pages.</summary>
    public required IWebViewController WebViewController { get; init; }

    /// <summary>Answers what players tap in pages.</summary>
    public ILiveopsCallToAction? CallToAction { get; init; }

    /// <summary>Without somebody who sells them, popups with offers stay away.</summary>
    public ILiveopsPopupOfferExecutor? PopupOfferExecutor { get; init; }

    /// <summary>Whether a popup may come now.</summary>
    public Func<bool> MayShowPopups { get; init; } = static () => true;

    /// <summary>The player's language.</summary>
    public Func<string> GetCurrentLanguageId { get; init; } = static () => "en";

    /// <summary>Called whenever nothing more is to be fetched.</summary>
    public Action? OnReady { get; init; }

    /// <summary>Seconds between the end of a page and that of its popup.</summary>
    public float DelayToClose { get; init; }

    /// <summary>The same after a call-to-action.</summary>
    public float DelayToCloseAfterCTA { get; init; }

    /// <summary>Where popups are kept.</summary>
    public string ResourcesFolder { get; init; } = Path.Combine(Runtime.Current.Options.PersistentFolder, "_popupTool");

    /// <summary>Deletes popups that nobody asks for any more.</summary>
    public bool ClearCache { get; init; } = true;

    public ILogger Logger { get; init; } = new EngineLogger(LogLevel.Warning);
}
