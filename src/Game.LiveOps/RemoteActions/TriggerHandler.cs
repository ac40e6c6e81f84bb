/*
 * Decides which remotely configured actions answer an event, and starts them. Take installs the
 * rules and derives from them the popup ids and the events to count, so it has to run before
 * IsTrigger or HandleTrigger can find anything. HandleTrigger walks the rules of the event in
 * their order; an action goes to the main-thread dispatcher only after the criteria, the config
 * switch and the rate limit have let it pass. What was checked and what was started is reported to
 * the engine as JSON maps.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Game.Account.RemoteActions;
using Game.LiveOps.Popups;
using Game.Platform.Logs;
using Game.Platform.Texts;
using Game.Platform.Threads;

namespace Game.LiveOps.RemoteActions;

/// <summary>Checks the rules for an event, and executes the actions of those whose criteria are met.</summary>
/// <remarks>
/// Only one action that is not composable can answer the same event. Each action runs at most once in ten seconds (rate limit),
/// because a rule may cause the event that triggers it again, and would flood the player and the server. Popups wait for each
/// other anyway, and players who tap twice expect them twice, so their limit is shorter.
/// </remarks>
internal sealed partial class TriggerHandler(
    RCConfig config, CriteriaFieldFetcher values, RemoteActionsEngine engine, ILiveOpsActionExecutor executor, CounterManager counters, ILogger logger, string playerId) : IDisposable
{
    private const string PopupType = "liveops-popup";
    private const double SecondsBetweenRuns = 10;
    private const double SecondsBetweenPopups = 1;

    private readonly CriteriaCalculator _calculator = new(values, engine);
    /// <summary>
    /// A null value means that the payload was read but named no popup; a missing key means that it
    /// could not be read, or that the action is no popup.
    /// </summary>
    private readonly Dictionary<int, string?> _popups = [];
    /// <summary>
    /// Time of the last run by action id, in seconds of the unscaled clock. Take does not clear it,
    /// so new rules cannot shorten the wait of an action that ran just before.
    /// </summary>
    private readonly Dictionary<int, double> _lastRuns = [];
    private HashSet<string> _countedEvents = [];
    private bool _isOver;

    [Dependency] private partial IPopupTool? Popups { get; }

    public ApiConfig Rules { get; private set; } = new();

    /// <summary>The ids of all popups that the actions can show.</summary>
    public IEnumerable<string> PopupIds => _popups.Values.OfType<string>().Where(static id => id.Length > 0);

    private bool IsDebugging => config.AnalyticsSettings is { EnableDebug: true, SendPopupActionEvents: true };

    /// <summary>Replaces the rules.</summary>
    public void Take(ApiConfig rules)
    {
        Rules = rules;
        _countedEvents = [.. rules.Criteria.Values.SelectMany(static operation => operation).Select(CriteriaFieldFetcher.FindCountedEvent).OfType<string>()];
        // Without this, an action whose new payload cannot be read would keep the popup id of the
        // old rules.
        _popups.Clear();
        foreach (var action in rules.Actions.Values.Where(static action => action.Type == PopupType))
            ReadPopup(action);
    }

    /// <summary>
    /// Events without a trigger have to pass too if a criterion depends on their number, because
    /// HandleTrigger counts them.
    /// </summary>
    public bool IsTrigger(string eventName) => Rules.Triggers.ContainsKey(eventName) || _countedEvents.Contains(eventName);

    public void HandleTrigger(TriggerEvent happened)
    {
        if (Rules.Triggers.TryGetValue(happened.EventName, out var trigger))
            Try(trigger, happened);

        // Count the event after the check, so that criteria see only earlier occurrences.
        if (_countedEvents.Contains(happened.EventName))
            counters.CountEvent(happened.EventName);
    }

    public void Dispose()
    {
        _isOver = true;
        Take(new ApiConfig());
    }

    private void Try(ApiConfig.Trigger trigger, TriggerEvent happened)
    {
        if (trigger.Rules == null)
        {
            logger.LogDebug("ignoring event {name}: no rule defined", happened.EventName);
            return;
        }

        var (eligible, executed, known, isAnswered) = (new StringBuilder(), new StringBuilder(), new HashSet<int>(), false);
        foreach (var rule in trigger.Rules)
        {
            if (!Rules.Actions.TryGetValue(rule.Action, out var action))
            {
                logger.LogError("remote-actions unknown action ({action}) for rule ({rule})", rule.Action, rule.Id);
                continue;
            }

            // A rule skipped here is not evaluated and is missing from the report. If A, B and C
            // are met in this order and only C is composable, A and C can run but B is passed
            // over.
            if (isAnswered && !action.IsComposable)
                continue;

            if (!known.Add(rule.Id))
            {
                logger.LogError("remote-actions rule ({rule}) stands twice under event ({name})", rule.Id, trigger.EventName);
                continue;
            }

            var (isMatch, isEnabled) = (Matches(trigger, rule, happened), config.IsRuleEnabled(rule.Id));
            Add(eligible, rule.Id).Append("{\"CriteriaMatch\":").Append(isMatch ? "true" : "false").Append(",\"RuleEnabled\":").Append(isEnabled ? "true" : "false").Append('}');
            if (!isMatch || !isEnabled)
                continue;

            // Set before the rate limit is checked: an action that is held back still uses up the
            // event, so no later action that is not composable takes its place.
            isAnswered |= !action.IsComposable;
            if (!MayRun(action))
                continue;

            Run(trigger, rule, action, happened);
            // An entry means handed over, not finished: Run only dispatches the action, and a
            // popup that it declines is listed here as well.
            Add(executed, rule.Id).Append(CultureInfo.InvariantCulture, $"{{\"ActionId\":{action.Id},\"ActionType\":{JsonText.Write(action.Type)}}}");
        }

        Summarize("ra:eligible-rules", trigger, "rules", eligible);
        if (executed.Length > 0)
            Summarize("ra:actions-executed", trigger, "actions", executed);
    }

    private static StringBuilder Add(StringBuilder map, int key) => map.Append(map.Length == 0 ? "" : ",").Append('"').Append(key).Append("\" : ");

    private void Summarize(string eventId, ApiConfig.Trigger trigger, string key, StringBuilder map) =>
        engine.Report(eventId, ("trigger_id", Text(trigger.Id)), ("trigger_event", trigger.EventName), (key, $"{{{map}}}"), ("player_public_id", playerId.Length > 0 ? playerId : "NULL"));

    /// <remarks>An invalid criterion counts as met, so that its author notices that the rule always applies.</remarks>
    private bool Matches(ApiConfig.Trigger trigger, ApiConfig.Rule rule, TriggerEvent happened)
    {
        // All criteria have to be met; a rule without criteria matches.
        var isMatch = true;
        foreach (var id in rule.Criteria)
        {
            // Looked up even after an earlier criterion has failed, so that each unknown id is
            // reported. Calculation, by contrast, stops at the first false.
            if (!Rules.Criteria.TryGetValue(id, out var operation))
            {
                logger.LogError("remote-actions unknown criteria ({criterion}) for rule ({rule})", id, rule.Id);
                ReportMistake("ra:error-missing-criteria", id);
            }
            else if (isMatch)
            {
                try
                {
                    isMatch = _calculator.Calculate(happened, operation);
                }
                catch (MalformedCriteriaException mistake)
                {
                    logger.LogError("remote-actions failed to calculate criteria ({criterion}) for rule ({rule}): {mistake}", id, rule.Id, mistake.Message);
                    ReportMistake("ra:error-malformed-criteria", id);
                }
            }
        }

        return isMatch;

        void ReportMistake(string eventId, int criterion) =>
            engine.Report(eventId, ("trigger_id", Text(trigger.Id)), ("trigger_event", trigger.EventName), ("rule_id", Text(rule.Id)), ("criteria_id", Text(criterion)));
    }

    private bool MayRun(ApiConfig.Action action)
    {
        // The wait belongs to the action, so rules and events that share an action share its wait.
        // Refused attempts do not extend it: after a run at 100, an action other than a popup is
        // refused at 105 and runs at 110.
        var now = Runtime.Current.Time.UnscaledNow;
        if (_lastRuns.TryGetValue(action.Id, out var last) && now - last < (action.Type == PopupType ? SecondsBetweenPopups : SecondsBetweenRuns))
            return false;

        // Stored on admission, so a popup that is declined afterwards uses up its interval too.
        _lastRuns[action.Id] = now;
        return true;
    }

    /// <summary>Executes an action after the event has been handled.</summary>
    private void Run(ApiConfig.Trigger trigger, ApiConfig.Rule rule, ApiConfig.Action action, TriggerEvent happened)
    {
        logger.LogDebug("Executing rule {rule}, trigger = {name}", rule.Id, trigger.EventName);
        if (action.Type == PopupType)
        {
            ExecutePopupAction(action, rule.Id);
            return;
        }

        // Filled in now and not in the dispatched call, so that the values are those at the time
        // of the event, before HandleTrigger counts it.
        var payload = PayloadEnrichment(action.Payload, happened);
        Later(() =>
        {
            executor.ExecuteLiveOpsAction(action.Type, payload, action.Id);
            counters.CountAction(Text(action.Id));
        });
    }

    /// <summary>
    /// The flag is read inside the dispatched call, because Dispose may come between dispatch and
    /// execution.
    /// </summary>
    private void Later(Action action) => MainThreadDispatcher.Dispatch(() =>
    {
        if (!_isOver)
            action();
    });

    /// <summary>Replaces placeholders such as "$operand$" with their values.</summary>
    private string PayloadEnrichment(string? payload, TriggerEvent happened) => Placeholder.Replace(payload ?? "", found => values.Fetch(found.Groups[1].Value, happened) switch
    {
        CriteriaField field => JsonText.Write(field.ToString()),
        IReadOnlyList<CriteriaField> list => JsonText.Write(list.Select(static field => field.ToString())),
        _ => "null",
    });

    private void ReadPopup(ApiConfig.Action action)
    {
        // A payload that cannot be read costs only its own action: Take goes on with the others,
        // and ExecutePopupAction later declines this one.
        try
        {
            _popups[action.Id] = JsonText.Read<PopupPayload>(action.Payload ?? "")?.PopupId;
        }
        catch (JsonException exception)
        {
            logger.LogError("Cannot deserialize popup payload, please check the payload, Message: {message}", exception.Message);
            engine.Report("ra:popup-failed-deserialization", ("error", exception.Message), ("action_id", Text(action.Id)));
        }
    }

    private void ExecutePopupAction(ApiConfig.Action action, int ruleId)
    {
        if (!_popups.TryGetValue(action.Id, out var popupId))
        {
            Decline("Popup action not found with the id:{id}", "ra:popup-action-not-found");
        }
        else if (string.IsNullOrEmpty(popupId))
        {
            Decline("Popup id is null or empty action id:{id}", "ra:popup-id-is-null-or-empty");
        }
        else if (Popups is not { } popups)
        {
            Decline("No popups for action id:{id}", "ra:popup-tool-not-initialized");
        }
        else
        {
            logger.LogDebug("Executing Popup Action id: {popup}", popupId);
            Later(() => Show(popups, popupId, action.Id, ruleId));
        }

        void Decline(string message, string eventId)
        {
            logger.LogDebug(message, action.Id);
            if (IsDebugging)
                engine.Report(eventId, ("rule-id", Text(ruleId)));
        }
    }

    private void Show(IPopupTool popups, string popupId, int actionId, int ruleId)
    {
        try
        {
            // Reported before the popup tool is called, so the event is also sent for popups that
            // fail. The count rises only if ShowPopup returns.
            engine.Report($"ra:rule-action-executed-{Text(ruleId)}");
            popups.ShowPopup(popupId, null);
            counters.CountAction(Text(actionId));
        }
        catch (Exception exception)
        {
            logger.LogError("Error on show popup: {message}", exception.Message);
            engine.Report("ra:show-popup-error", ("message", exception.Message));
        }
    }

    private static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// The quotes belong to the match, so the replacement has to bring its own: in
    /// {"n":"$operand$"} everything after the colon up to the brace is replaced. Only a whole
    /// string value counts; "x $operand$" stays as it is.
    /// </summary>
    [GeneratedRegex("\"\\$([^\"]*)\\$\"")]
    private static partial Regex Placeholder { get; }

    private sealed record PopupPayload(string? PopupId = null);
}
