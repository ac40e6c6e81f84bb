/*
 * Connects the parts of the rules engine and controls their lifetime. The constructor reads the
 * login settings and stops early if they are missing, disabled or lack a token; otherwise it
 * builds the counters, the trigger handler, the download client and the listener, in that order,
 * and starts polling. Downloaded rules arrive in HandleFetchConfig, which gives them to the
 * handler and the needed popup ids to the popup tool. Criteria read the time, platform, random
 * numbers and counts through the ICriteriaContext members. Dispose stops polling and saves the
 * counters a last time.
 */
using System.Globalization;
using System.Text.Json;
using Game.Account.RemoteActions;
using Game.LiveOps.Popups;
using Game.Platform.Clock;
using Game.Platform.Device;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Platform.Web;

namespace Game.LiveOps.RemoteActions;

/// <summary>The live-ops rules engine. Operators write rules that trigger actions,
/// such as popups, after certain events. They can change them at any time.</summary>
/// <remarks>It receives the game's analytics events and downloads the rules repeatedly. Events during a match are handled after it.</remarks>
public sealed partial class RemoteActionsEngine : IApiRequestSwitch, ICriteriaContext, IDisposable
{
    private const string SessionFile = "ra_session_counter_file.bin";
    /// <summary>
    /// Lower limit for the configured interval, so that a setting of zero or less does not make the
    /// polling loop spin.
    /// </summary>
    private const double MinPollSeconds = 1;

    private readonly string _playerId;
    private readonly RCConfig? _config;
    /// <summary>
    /// Stays silent unless the debug setting replaces it in the constructor.
    /// </summary>
    private readonly ILogger _logger = new NullLogger();
    private readonly CancellationTokenSource _end = new();
    /// <summary>
    /// This and the next three fields stay null if the constructor returns early. Public methods
    /// therefore reach them with a null check, and an engine that did not start can still be called
    /// and disposed.
    /// </summary>
    private readonly TriggerListener<RemoteActionsEngine>? _listener;
    private readonly TriggerHandler? _handler;
    private readonly CounterManager? _counters;
    private readonly Api<ApiConfig>? _api;
    /// <summary>
    /// Makes the time since the last save infinite, so the first call of SaveCounters passes the
    /// interval check.
    /// </summary>
    private double _lastSave = double.NegativeInfinity;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Installation Installation { get; }
    [Dependency] private partial IPopupTool? Popups { get; }

    /// <param name="configuration">The settings from the login, as JSON.</param>
    /// <param name="baseUrl">The address of the rules service.</param>
    public RemoteActionsEngine(ILiveOpsCriteriaFieldFetcher fields, ILiveOpsActionExecutor executor, string playerId, string configuration, string baseUrl)
    {
        // Must be set before the settings are read, as ReadConfig reports errors with this id.
        _playerId = playerId;
        _config = ReadConfig(configuration);
        if (_config == null)
        {
            Report("ra:sdk-initialization-error", ("player_public_id", playerId), ("error", "_rcConfig is null"));
            return;
        }

        Report("ra:sdk-initialization-start", ("player_public_id", playerId), ("rc_enabled_rules", string.Join(',', _config.ListEnabledRules())));
        if (FindObstacle(_config) is { } obstacle)
        {
            Report("ra:sdk-initialization-cancel", ("player_public_id", playerId), ("cause", obstacle));
            return;
        }

        // Has to happen before the objects below are built, because each receives the logger as it
        // is at that moment.
        if (_config.AnalyticsSettings.EnableDebug)
            (_logger, Analytics.FilesRules) = (new EngineLogger(), true);

        var folder = Runtime.Current.Options.PersistentFolder;
        // The stored number goes up at each start that gets this far, even if the settings below
        // choose the session count of the installation instead.
        var session = CountSession(Path.Combine(folder, SessionFile));
        _counters = new CounterManager(_config.AnalyticsSettings.UseSessionCount ? session : Installation.SessionCount, playerId, _logger, _config.AnalyticsSettings, folder);
        // The handler receives this engine as its criteria context, and Count relies on the
        // counters, so they are created first.
        _handler = new TriggerHandler(_config, new CriteriaFieldFetcher(fields, this), this, executor, _counters, _logger, playerId);
        _api = new Api<ApiConfig>(ApiConfig.Parse, HandleFetchConfig, HandleFetchConfigFailed, _config.ApiToken, baseUrl, _logger, playerId);
        _listener = new TriggerListener<RemoteActionsEngine>(_handler.IsTrigger, _handler.HandleTrigger);
        _listener.Watch();
        Runtime.Current.Leaving += SaveBeforeLeaving;
        // Not awaited: the constructor goes on while the rules are downloaded.
        Poll().Forget();
        Report("ra:sdk-initialization-finish", ("player_public_id", playerId));
    }

    public bool IsNetworkEnabled { get; private set; }

    long ICriteriaContext.Now => AppDateTime.UtcNow.TotalSeconds();
    string ICriteriaContext.Bundle => BuildInfo.Data?.BundleIdentifier ?? "";

    /// <summary>
    /// Null on a system that is not listed, such as Windows.
    /// </summary>
    string? ICriteriaContext.Platform =>
        OperatingSystem.IsMacOS() ? "osx" : OperatingSystem.IsIOS() ? "ios" : OperatingSystem.IsAndroid() ? "android" : OperatingSystem.IsLinux() ? "linux" : null;

    /// <summary>Replaces the rules.</summary>
    public void Take(ApiConfig rules) => _handler?.Take(rules);

    public void EnableApiRequests()
    {
        _api?.Resume();
        IsNetworkEnabled = true;
        Report("ra:enable-api-requests", ("player_public_id", _playerId));
    }

    public void DisableApiRequests()
    {
        // Only holds back the retries of a request that failed. Polling goes on and can still send
        // a new request if none is under way.
        _api?.Pause();
        IsNetworkEnabled = false;
        Report("ra:disable-api-requests", ("player_public_id", _playerId));
    }

    /// <summary>Saves the counters. Returns false if they were saved only a moment ago.</summary>
    public bool SaveCounters()
    {
        var now = Runtime.Current.Time.RealNow;
        // Compares milliseconds. With a limit of 2000 and a save at 10.0 s, a call at 11.5 s gives
        // 1500 and is refused, while one at 12.0 s gives 2000 and saves. Without counters there is
        // nothing to save, and the settings, which may then be null, are not read.
        if (_counters == null || (now - _lastSave) * 1000 < _config!.CounterStoreTTLMs)
            return false;

        // The interval runs from the start of a save, and the duration reported below is measured
        // from the same moment.
        _lastSave = now;
        _counters.Save();
        if (_config.AnalyticsSettings is { EnableDebug: true, SendSaveCountersEvents: true })
            Report("ra:counter-save", ("duration", ((Runtime.Current.Time.RealNow - now) * 1000).ToString("0", CultureInfo.InvariantCulture)));

        return true;
    }

    public void Dispose()
    {
        // The token also serves as the mark that disposal has taken place, so a second call does
        // nothing.
        if (_end.IsCancellationRequested)
            return;

        _end.Cancel();
        Runtime.Current.Leaving -= SaveBeforeLeaving;
        _api?.Dispose();
        _listener?.Dispose();
        _handler?.Dispose();
        // Bypasses the minimum interval of SaveCounters, as counts since the last save would
        // otherwise be lost.
        _counters?.Save();
        Report("ra:dispose-sdk", ("player_public_id", _playerId));
        Analytics.FilesRules = false;
    }

    public void Report(string eventId, params ReadOnlySpan<(string Key, string Value)> parameters)
    {
        var texts = new OrderedDictionary<string, string>(parameters.Length);
        // If a key occurs twice, the later value replaces the earlier one instead of throwing.
        foreach (var (key, value) in parameters)
            texts[key] = value;

        Analytics.SendEvent(eventId, texts);
    }

    double ICriteriaContext.GetRandom() => Runtime.Current.Random.NextDouble();
    void ICriteriaContext.Warn(string message) => _logger.LogWarning("{message}", message);
    long ICriteriaContext.Count(string key, bool isAction, long window, bool isInDays) => _counters!.Get(key, isAction, window, isInDays);

    private RCConfig? ReadConfig(string text)
    {
        try
        {
            // Empty text gives null without an exception, so only the constructor reports it.
            // Invalid JSON is reported here with its own error, and then again by the constructor.
            return text.Length == 0 ? null : JsonText.Read<RCConfig>(text);
        }
        catch (JsonException exception)
        {
            Log.Warning($"The configuration of live-ops rules makes no sense: {exception.Message}");
            Report("ra:sdk-initialization-error", ("player_public_id", _playerId), ("error", "failed to parse RemoteConfig"));
            return null;
        }
    }

    /// <summary>
    /// Returns the first obstacle only: settings that are disabled and also lack a token are
    /// reported as disabled.
    /// </summary>
    private static string? FindObstacle(RCConfig config) =>
        !config.Enabled ? "remote-actions initialization dismissed: disabled by remote-config"
        : config.ApiToken.Length == 0 ? "remote-actions initialization dismissed: api token is not defined"
        : null;

    private int CountSession(string path)
    {
        var file = new FileManager<SessionCounterFile>(_logger, path);
        // A missing or unreadable file counts as 0, so the first session is 1; a stored 4 gives 5.
        // If saving fails, the number still applies to this run, but the next start will read the
        // old one.
        var session = new SessionCounterFile((file.LoadFile()?.SessionCount ?? 0) + 1);
        try
        {
            file.SaveFile(session);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The rules also work if the disk is full.
            UnsavedFiles.Tell("The number of sessions", path, exception);
        }

        return session.SessionCount;
    }

    private void SaveBeforeLeaving() => SaveCounters();

    private async Task Poll()
    {
        // The rules are requested once even if polling is off. Later calls in the loop have no
        // effect while an earlier request is still being retried.
        _api!.GetRules();
        while (_config!.EnablePollingOfGetRules)
        {
            await GameTask.Delay(Math.Max(MinPollSeconds, _config.TimeToPollGetRulesInSeconds), Engine.Clock.Unscaled, _end.Token);
            _api.GetRules();
        }
    }

    /// <summary>
    /// Api calls this inside its own try block, so an exception thrown here ends up in
    /// HandleFetchConfigFailed, although the download itself succeeded.
    /// </summary>
    private void HandleFetchConfig(ApiConfig rules)
    {
        Take(rules);
        var ids = string.Join(',', rules.ListRules().Select(static rule => rule.Id));
        Report("ra:get-rules-success");
        Report("ra:get-rules-success", ("player_public_id", _playerId), ("rule_ids", ids));
        if (Popups is not { } popups)
            return;

        // Only a list with entries is passed on. With no popup ids the tool is not called, and an
        // event is sent that helps to find out which rules and actions were received.
        if (_handler!.PopupIds.ToList() is { Count: > 0 } popupIds)
        {
            popups.UpdatePopupList(popupIds);
            return;
        }

        _logger.LogWarning("the popup list is null or empty");
        Report(
            "ra:empty-popup-list", ("player_public_id", _playerId), ("rc_enabled_rules", string.Join(',', _config!.ListEnabledRules())),
            ("action_ids", string.Join(',', rules.Actions.Keys)), ("rule_ids", ids));
    }

    private void HandleFetchConfigFailed(ApiError error)
    {
        Log.Warning($"No rules of live-ops: {error.Description}{(error.Exception is { } fault ? $" ({fault.Message})" : "")}");
        ReadOnlySpan<(string, string)> parameters = [("statusCode", error.StatusCode.ToString(CultureInfo.InvariantCulture)), ("error", error.Description), ("exception", $"{error.Exception}")];
        // The exception is the last entry and is cut off if there is none: a 404 answer reports
        // only status and error, while a document that cannot be parsed reports all three.
        Report("ra:get-rules-failed", error.Exception == null ? parameters[..^1] : parameters);
    }

    private sealed record SessionCounterFile(int SessionCount);
}
