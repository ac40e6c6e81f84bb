using Game.LiveOps.Popups;
using Game.Platform.Reporting;
using Game.Testing;

namespace Game.LiveOps.Tests.Popups;

/// <summary>Runs a popup tool with a service and a view that the test controls.</summary>
public abstract class PopupTest : RuntimeTest, IApiClient, IAnalyticsLogger, ILiveopsCallToAction
{
    private PopupTool? _tool;

    protected PopupTest() => Runtime.Get<GameAnalytics>().AddLogger(this);

    protected PopupTool Tool => _tool ??= new PopupTool(Config, this);

    private protected TestView View { get; } = new();

    protected PTConfig Config => field ??= new PTConfig
    {
        ApiUrl = "https://popups.example",
        GameId = 1,
        PlayerId = "ann",
        WebViewController = View,
        CallToAction = this,
        PopupOfferExecutor = Shop,
        DelayToClose = Pause,
        DelayToCloseAfterCTA = Pause,
        MayShowPopups = () => MayShow,
        IsPopupAwaited = () => IsAwaited,
        GetCurrentLanguageId = () => Language,
    };

    protected virtual ILiveopsPopupOfferExecutor? Shop => null;

    protected bool MayShow { get; set; } = true;
    protected bool IsAwaited { get; set; }

    /// <summary>The seconds between a popup and the next one. Set it before the first use of the tool.</summary>
    protected float Pause { get; set; }
    protected string Language { get; set; } = "en";

    /// <summary>The name of the server whose popups the game asks for.</summary>
    protected string Service { get; set; } = "";

    /// <summary>The popups that the service has; null while the service is down.</summary>
    protected Dictionary<string, PopupJsonData>? Popups { get; set; } = [];

    /// <summary>The seconds that the service needs for each answer.</summary>
    protected double SecondsToAnswer { get; set; }

    /// <summary>The pictures that the service does not find.</summary>
    protected HashSet<string> MissingPictures { get; } = [];

    /// <summary>The requests that the service has got.</summary>
    protected List<string> Asked { get; } = [];

    protected List<PopupAction> Actions { get; } = [];

    /// <summary>The analytics events that the tool has reported.</summary>
    protected List<(string Name, IReadOnlyDictionary<string, string> Parameters)> Sent { get; } = [];

    public override void Dispose()
    {
        _tool?.Dispose();
        base.Dispose();
    }

    string IApiClient.Name => Service;

    async Task<IReadOnlyList<PopupJsonData>> IApiClient.GetPopupsById(IReadOnlyList<string> popupIds, string languageId)
    {
        Asked.Add($"{string.Join(',', popupIds)} {languageId}");
        if (SecondsToAnswer > 0)
            await GameTask.Delay(SecondsToAnswer);

        return Popups != null
            ? [.. popupIds.Where(Popups.ContainsKey).Select(id => Popups[id] with { Id = id, Html = $"{Popups[id].Html} {languageId}" })]
            : throw new ApiException(0, "nobody answers");
    }

    Task<string?> IApiClient.DownloadImage(string url, string file)
    {
        Asked.Add(url);
        if (Popups == null || MissingPictures.Contains(url))
            return Task.FromResult<string?>("NotFound");

        File.WriteAllText(file, url);
        return Task.FromResult<string?>(null);
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => Sent.Add((eventId, parameters));

    void ILiveopsCallToAction.ExecutePopupAction(PopupAction action)
    {
        Actions.Add(action);
        if (action.Name == "nowhere")
            throw new InvalidOperationException("Nobody knows the way.");
    }

    /// <summary>Announces popups to the tool, and waits until each is downloaded or has failed.</summary>
    protected void Fetch(params string[] ids)
    {
        Tool.UpdatePopupList(ids);
        Until(() => ids.All(id => Tool.IsPopupDownloaded(id) || Sent.Exists(sent => sent.Name == "popuptool:download-requested-failed" && sent.Parameters["popup_id"] == id)));
    }

    /// <summary>Simulates a restart of the game.</summary>
    protected void Restart()
    {
        _tool?.Dispose();
        _tool = null;
        Sent.Clear();
        Asked.Clear();
    }

    protected void Wait(double seconds) => Frames((int)Math.Ceiling(seconds / 0.05), 0.05);

    protected void Until(Func<bool> isTrue) =>
        Assert.True(SpinWait.SpinUntil(() => { Frames(1, 0.05); return isTrue(); }, TimeSpan.FromMinutes(2)), string.Join('\n', Logged.Select(static entry => $"{entry}")));
}
