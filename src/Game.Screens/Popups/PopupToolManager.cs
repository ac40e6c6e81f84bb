/*
 * Builds the popup tool once from remote settings and links it to the menus. Begin creates the
 * tool, passes this object to it as the receiver of button actions, and registers it in the
 * runtime for others to find. The tool calls back into MayShowLiveOpsPopup before showing a popup
 * and into ExecutePopupAction for buttons. Once a popup has shown, the session is marked, which
 * holds back further ones that nobody awaits. Dispose takes the registrations back and ends the
 * tool.
 */
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Logs;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Pages;
using Game.Screens.Rating;
using Game.Screens.RemoteActions;
using Game.Screens.Startup;

namespace Game.Screens.Popups;

/// <summary>Shows live-ops popups at home, and opens the screens that their buttons name.</summary>
[LiveOps(LiveOpsAttribute.Popups)]
public sealed partial class PopupToolManager : ICompanion, ILiveopsCallToAction, IDisposable
{
    /// <summary>The A/B test whose group holds the settings.</summary>
    private const string Settings = "LiveopsPopupTool";

    /// <summary>
    /// Both delays apply to web views only; the native renderer closes with a delay of 0.
    /// </summary>
    private const float SecondsOfWebView = 1;
    private const float SecondsOfWebViewAfterAction = 15;

    private readonly RemoteActionExecutorDelegator _ways = new();
    private PopupTool? _tool;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial EnvironmentData Servers { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial HomeDoors Doors { get; }
    [Dependency] private partial RatingController Rating { get; }
    [Dependency] private partial HomeCalls Calls { get; }
    [Dependency] private partial IPopupTool? Shown { get; }

    /// <summary>
    /// May be called repeatedly: once the tool exists, further calls change nothing, so settings
    /// that arrive later are not picked up.
    /// </summary>
    public void Begin()
    {
        if (_tool != null)
            return;

        // Without settings from the test, the record's defaults apply: web view, the player's own
        // server and game number 1.
        var config = Caches.RemoteAbTestCache.Read<PopupToolConfig>(Settings) ?? new PopupToolConfig();
        var logger = new EngineLogger(LogLevel.Warning);
        var service = string.IsNullOrEmpty(config.ApiUrl) ? Servers.WebUrl : config.ApiUrl;
        // An address that is not a valid absolute one gives a null origin instead of an exception.
        var origin = Uri.TryCreate(service, UriKind.Absolute, out var address) ? address : null;
        _tool = new PopupTool(new PTConfig
        {
            ApiUrl = service,
            GameId = config.GameId,
            PlayerId = Caches.PlayerCache.PublicId,
            WebViewController = config.UseNativeRenderer ? new NativeViewController(logger) { Origin = origin } : new PopupWebViewController(logger, origin),
            DelayToClose = config.UseNativeRenderer ? 0 : SecondsOfWebView,
            DelayToCloseAfterCTA = config.UseNativeRenderer ? 0 : SecondsOfWebViewAfterAction,
            CallToAction = this,
            MayShowPopups = MayShowLiveOpsPopup,
            IsPopupAwaited = () => Calls.IsPopupAwaited,
            GetCurrentLanguageId = static () => LocalizationManager.SelectedLanguage,
            Logger = logger,
        });
        // Marking the home call as used makes MayShowLiveOpsPopup refuse the next popup, unless
        // Calls says that one is awaited.
        _tool.OnPopupShowSuccess += _ =>
        {
            Session.HasHomeCalled = true;
            Calls.NotePopup();
        };
        Runtime.Current.Set(_tool);
        // An IPopupTool that is already registered keeps its place; this tool is then found only
        // under its own type.
        if (Shown == null)
            Runtime.Current.Set<IPopupTool>(_tool);
    }

    /// <summary>
    /// Names of general destinations go to the shared executor, while the rest are handled here. A
    /// name that is not listed does nothing, and neither does "blast" while the menus may not be
    /// left.
    /// </summary>
    public void ExecutePopupAction(PopupAction action)
    {
        switch (action.Name)
        {
            case "events" or "shop" or "home" or "inbox" or "inbox_news" or "inbox_personal" or "inbox_community" or "inbox_videos":
                _ways.ExecutePopupAction(action);
                break;
            case "blast" when Menus.MayLeave():
                Doors.Blast?.Enter();
                break;
            case "good_rating":
                Analytics.Send(new RatingViewController.GoodRatingOptionClicked());
                // The rating popup is told which screen is on top, or an empty name when there are
                // no menus.
                Rating.ShowRatingPopUp(Menus.Root?.GetTopMostViewController().ScreenName ?? "", PlayerPreferences.RatingPopupCondition);
                break;
            case "bad_rating":
                Analytics.Send(new RatingViewController.BadRatingOptionClicked());
                break;
        }
    }

    public void Dispose()
    {
        // The registrations go first, so that nobody can look up a tool that is already disposed.
        Runtime.Current.Remove<PopupTool>();
        // Withdraws the interface only if it points to this tool; one registered by someone else
        // stays.
        if (Shown == _tool)
            Runtime.Current.Remove<IPopupTool>();

        _tool?.Dispose();
    }

    /// <summary>Popups open only at home. Unless one is awaited, it takes the place of one of home's own notices, and waits while the player is being led somewhere.</summary>
    private bool MayShowLiveOpsPopup() =>
        !Session.InGameplay && !Session.IsInInbox && !Session.IsOpeningChest && !Session.IsSummaryScreen && !Session.IsShowingPopup
        && (Calls.IsPopupAwaited || (!Session.HasHomeCalled && HomeNotice.MayCall)) && Menus.Root?.GetTopMostViewController() is MainMenuController { IsForemost: true };

    /// <param name="UseNativeRenderer">Gives every popup a fixed layout, also those whose texts should flow.</param>
    /// <param name="ApiUrl">Address of the popup service; without it, the player's own server is asked.</param>
    /// <param name="GameId">This game's number at the service.</param>
    [AbTestSettings(Settings)]
    private sealed record PopupToolConfig(bool UseNativeRenderer = false, string? ApiUrl = null, int GameId = 1);
}
