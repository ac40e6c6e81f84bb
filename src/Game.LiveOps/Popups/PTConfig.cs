using Game.Platform.Logs;

namespace Game.LiveOps.Popups;

/// <summary>The settings of a <see cref="PopupTool"/>.</summary>
public sealed record PTConfig
{
    /// <summary>The address of the popup service.</summary>
    public required string ApiUrl { get; init; }

    /// <summary>The id of this game at the service.</summary>
    public required int GameId { get; init; }

    public required string PlayerId { get; init; }

    /// <summary>Displays the pages.</summary>
    public required IWebViewController WebViewController { get; init; }

    /// <summary>Executes the actions that players choose in pages.</summary>
    public ILiveopsCallToAction? CallToAction { get; init; }

    /// <summary>Sells the offers of popups; null to show no popups with offers.</summary>
    public ILiveopsPopupOfferExecutor? PopupOfferExecutor { get; init; }

    /// <summary>Returns true if a popup may be shown now.</summary>
    public Func<bool> MayShowPopups { get; init; } = static () => true;

    /// <summary>Returns true if the player waits for the popup that is requested now. It does not queue behind others.</summary>
    public Func<bool> IsPopupAwaited { get; init; } = static () => false;

    /// <summary>Returns the code of the player's language.</summary>
    public Func<string> GetCurrentLanguageId { get; init; } = static () => "en";

    /// <summary>Called each time that all requested popups are loaded.</summary>
    public Action? OnReady { get; init; }

    /// <summary>The seconds between the closing of a page and the end of its popup.</summary>
    public float DelayToClose { get; init; }

    /// <summary>The seconds between a call-to-action and the end of the popup.</summary>
    public float DelayToCloseAfterCTA { get; init; }

    /// <summary>The folder in which popups are stored.</summary>
    public string ResourcesFolder { get; init; } = Path.Combine(Runtime.Current.Options.PersistentFolder, "_popupTool");

    /// <summary>True to delete popups that are no longer requested.</summary>
    public bool ClearCache { get; init; } = true;

    public ILogger Logger { get; init; } = new EngineLogger(LogLevel.Warning);
}
