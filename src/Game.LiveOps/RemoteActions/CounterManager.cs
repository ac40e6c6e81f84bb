/*
 * Keeps two separate counter stores, one for actions and one for events, each with its own file.
 * The constructor fixes the day and session and loads both files; after that, counting changes
 * only memory until Save writes it out. Get picks the store and the kind of window for a
 * criterion.
 */
using Game.Platform.Clock;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.LiveOps.RemoteActions;

/// <summary>Counts actions and events, for criteria such as "once a day".</summary>
public sealed partial class CounterManager
{
    private const int SecondsADay = 24 * 60 * 60;

    private readonly string _playerId;
    private readonly ILogger _logger;
    private readonly AnalyticsSettings _settings;
    private readonly CounterStorage _actions;
    private readonly CounterStorage _events;

    [Dependency] private partial GameAnalytics Analytics { get; }

    public CounterManager(int session, string playerId, ILogger logger, AnalyticsSettings settings, string folder)
    {
        (_playerId, _logger, _settings) = (playerId, logger, settings);
        // Whole days since 1970, by integer division: 176,400 seconds give day 2. It is computed
        // once, so counts after midnight still go to the day on which the program started.
        var today = Runtime.Current.Time.UtcNow.TotalSeconds() / SecondsADay;
        _actions = new CounterStorage(Path.Combine(folder, "ra_counterstorage_actions_v2.bin"), today, session, logger);
        _events = new CounterStorage(Path.Combine(folder, "ra_counterstorage_events_v2.bin"), today, session, logger);
        _actions.Load();
        _events.Load();
    }

    public void CountAction(string actionId) => _actions.Count(actionId);

    public void CountEvent(string eventName) => _events.Count(eventName);

    /// <inheritdoc cref="Game.Account.RemoteActions.ICriteriaContext.Count"/>
    public long Get(string key, bool isAction, long window, bool isInDays)
    {
        var storage = isAction ? _actions : _events;
        // The two windows differ by one: a window of 1 covers today and yesterday in days, but
        // only the present session in sessions.
        var sum = isInDays ? storage.SumOverDays(key, window) : storage.SumOverSessions(key, window);
        _logger.LogDebug("remote-actions {kind} counter [{key}]: {sum} over {window} {frame}", isAction ? "action" : "event", key, sum, window, isInDays ? "days" : "sessions");
        return sum;
    }

    public void Save()
    {
        _actions.Save();
        _events.Save();
        // Both files are written by now; the settings decide only about the debug event.
        if (_settings is not { EnableDebug: true, SendSaveCountersEvents: true })
            return;

        var parameters = new OrderedDictionary<string, string> { ["player_public_id"] = _playerId };
        if (_settings.SendCounterInfo)
        {
            parameters.Add("action_counters", JsonText.Write(_actions.Holders));
            parameters.Add("event_counters", JsonText.Write(_events.Holders));
        }

        Analytics.SendEvent("ra:counter-save", parameters);
    }
}
