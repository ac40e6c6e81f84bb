using System.Globalization;
using Game.Account.Journeys;
using Game.Account.RemoteActions;
using Game.LiveOps.Modules;
using Game.LiveOps.Popups;
using Game.LiveOps.RemoteActions;
using Game.Platform.Logs;
using Game.Platform.Web;
using Protos;

namespace Game.LiveOps.Journeys;

/// <summary>Connects the player to the journey service, which plans popups over
/// several days. Reports events to it and shows the popups that it requests.</summary>
public sealed class PlayerJourney : IApiRequestSwitch, IDisposable
{
    private readonly PlayerJourneyConfig _config;
    private readonly string _playerId;
    private readonly IMetagameClient _connection;
    private readonly ILogger _log;
    private readonly PlayerJourneyAnalytics _analytics;
    private readonly PlayerJourneyApi _api;
    private readonly PopupActionExecutor _popups;
    private readonly TriggerListener<PlayerJourney> _listener;
    private readonly CancellationTokenSource _end = new();
    private readonly Queue<TriggerEvent> _waiting = [];

    /// <summary>Cancelled at the end of the present pause, so that its timer does not end the next one.</summary>
    private CancellationTokenSource _pause = new();

    /// <summary>The names of the events that the service wants to receive.</summary>
    private HashSet<string> _triggers = [];

    /// <summary>Called once, when the service has sent the first state.</summary>
    private Action? _begun;

    private PlayerJourney(PlayerJourneyConfig config, string playerId, IPopupTool popups, IMetagameClient connection, string folder, ILogger log, Action begun)
    {
        (_config, _playerId, _connection, _log, _begun) = (config, playerId, connection, log, begun);
        _analytics = new PlayerJourneyAnalytics(config.AnalyticsEventsEnabled, log);
        _api = new PlayerJourneyApi(config, playerId, log, _analytics);
        _popups = new PopupActionExecutor(popups, _api, config, _analytics, log, folder, playerId);

        // Exclude the module's own events: reporting an answer would cause the next request, in an endless loop.
        _listener = new TriggerListener<PlayerJourney>(name => _triggers.Contains(name) && !name.StartsWith(PlayerJourneyAnalytics.Prefix, StringComparison.Ordinal), Hear);
    }

    /// <summary>Connects to the service. Returns null if the settings disable journeys.</summary>
    /// <param name="folder">The folder for data that must survive a restart.</param>
    /// <param name="begun">Called once, when the service has sent the first state.</param>
    public static PlayerJourney? Begin(PlayerJourneyConfig config, string playerId, IPopupTool popups, IMetagameClient connection, string folder, ILogger log, Action begun)
    {
        log = new LiveopsLogger(log, "[Player Journey SDK] ");
        if (!config.Enable)
        {
            const string Reason = "player journey sdk disabled by config";
            log.LogWarning($"Initialization Failed: {Reason}");
            PlayerJourneyAnalytics.SendAlways("sdk-initialization-error", ("error_message", Reason));
            return null;
        }

        var journey = new PlayerJourney(config, playerId, popups, connection, folder, log, begun);
        journey.Begin();
        return journey;
    }

    public void EnableApiRequests()
    {
        _pause.Cancel();
        _api.Resume();
        EvaluateNext().Forget();
        _analytics.Send("api-calls-enabled", ("player_public_id", _playerId), ("game_id", _config.GameId.ToString(CultureInfo.InvariantCulture)));
    }

    /// <remarks>Requests are enabled again automatically after some time, even during a match.</remarks>
    public void DisableApiRequests()
    {
        _api.Pause();
        _pause.Cancel();
        _pause = new CancellationTokenSource();
        if (_config.IsOn(PlayerJourneyConfig.Flag.AutomaticRestart))
            EnableLater(_pause.Token).Forget();

        _analytics.Send("api-calls-disabled", ("player_public_id", _playerId), ("game_id", _config.GameId.ToString(CultureInfo.InvariantCulture)));
    }

    public void Dispose()
    {
        _end.Cancel();
        _pause.Cancel();
        _api.Pause();
        _listener.Dispose();
        _popups.Dispose();
        _connection.OnConnected -= RegisterRoutes;
        _connection.OnDisconnected -= RemoveRoutes;
        RemoveRoutes(this, EventArgs.Empty);
        _analytics.Send("dispose-sdk");
    }

    private void Begin()
    {
        if (!_config.IsOn(PlayerJourneyConfig.Flag.AutomaticRestart))
            _analytics.Send("automatic-polling-restart-disabled-by-config");

        _listener.Watch();
        EnableApiRequests();
        _connection.OnConnected += RegisterRoutes;
        _connection.OnDisconnected += RemoveRoutes;
        if (_connection.IsConnected())
            RegisterRoutes(this, EventArgs.Empty);

        Poll().Forget();
        _log.LogInfo("SDK Initialized successfully");
        _analytics.Send("sdk-initialized");
    }

    private void RegisterRoutes(object? sender, EventArgs e)
    {
        _connection.Subscribe(JourneyPushes.Changed, Sync);
        PlayerJourneyAnalytics.SendAlways("registering-routes");
    }

    private void RemoveRoutes(object? sender, EventArgs e)
    {
        _connection.Unsubscribe(JourneyPushes.Changed);
        PlayerJourneyAnalytics.SendAlways("unregistering-routes");
    }

    private async Task EnableLater(CancellationToken end)
    {
        await GameTask.Delay(_config.AutomaticStartPollingAfter, Engine.Clock.Real, end);
        EnableApiRequests();
    }

    private async Task Poll()
    {
        // New journeys may begin at the start of the game, or as soon as the service answers for the first time.
        for (var canBegin = true; ; await GameTask.Delay(Math.Max(1, _config.PollingCooldown), Engine.Clock.Real, _end.Token))
        {
            await GameTask.NextFrame(_end.Token);
            if (!_api.IsPaused && await FetchState(canBegin))
                canBegin = false;
        }
    }

    private async Task<bool> FetchState(bool canBegin)
    {
        try
        {
            var state = await _api.GetPlayerJourneys(canBegin);
            _end.Token.ThrowIfCancellationRequested();
            Sync(state);
            return true;
        }
        catch (ApiError error)
        {
            _log.LogWarning("failed to sync state journeys");
            Report("sync-state-failed", error);
            return false;
        }
    }

    /// <summary>Applies a state that the service has sent, as an answer or as a push.</summary>
    private void Sync(DataPlayerJourney state)
    {
        _log.LogInfo("sync executed");
        _popups.Follow(state);
        if (state.Events is { } events)
            _triggers = [.. events.Values.Select(static name => name.StringValue)];

        if (_config.IsOn(PlayerJourneyConfig.Flag.ReportStates))
        {
            var isDescribed = _config.IsOn(PlayerJourneyConfig.Flag.DescribeStates);
            _analytics.Send(
                "sync-state-success",
                ("ListEvents", isDescribed ? state.Events == null ? "null" : string.Join(',', _triggers) : null),
                ("ListActions", isDescribed ? string.Join(',', state.Actions) : null));
        }

        _begun?.Invoke();
        _begun = null;
    }

    private void Hear(TriggerEvent trigger)
    {
        _waiting.Enqueue(trigger);
        EvaluateNext().Forget();
    }

    /// <summary>Sends the waiting events to the service, the oldest first, and applies the answers.</summary>
    private async Task EvaluateNext()
    {
        while (!_api.IsPaused && _waiting.TryDequeue(out var trigger))
        {
            try
            {
                var state = await _api.Evaluate(trigger);
                _end.Token.ThrowIfCancellationRequested();
                _analytics.Send("evaluate-request-success", ("has-actions-to-execute", state.Actions.Count > 0 ? "true" : "false"));
                Sync(state);
            }
            catch (ApiError error)
            {
                _log.LogWarning("failed to evaluate trigger parameters");
                Report("evaluate-request-failed", error);
            }
        }
    }

    private void Report(string eventName, ApiError error) =>
        _analytics.Send(eventName, ("statusCode", error.StatusCode.ToString(CultureInfo.InvariantCulture)), ("error", error.Message), ("exception", error.InnerException?.ToString()));
}
