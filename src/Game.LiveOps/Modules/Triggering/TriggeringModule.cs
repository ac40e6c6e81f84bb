/*
 * Connects analytics events with actions from the live-ops service. Event names are registered
 * with RegistryEvent; once Initialize has started the listener, matching events go to Evaluate,
 * which sends them to the service. The resulting actions are not in its answer: they arrive as
 * pushes on the metagame connection, where Handle converts and queues them. RegisterRoutes and
 * RemoveRoutes tie the push subscription to the state of the connection.
 */
using System.Globalization;
using Game.Account.RemoteActions;
using Game.Account.SpinWheels;
using Game.LiveOps.RemoteActions;
using Game.Platform.Logs;
using Protos;

namespace Game.LiveOps.Modules;

/// <summary>Sends registered analytics events to the triggering service, and queues the actions that it requests.</summary>
public sealed class TriggeringModule : ITriggeringModule, ILiveopsModule
{
    private const string Prefix = "Triggering System - ";

    /// <summary>
    /// The registrations by event name. The keys alone decide whether an event is sent; the lists
    /// record who registered it and reveal repeats.
    /// </summary>
    private readonly Dictionary<string, List<EventInfo>> _events = [];
    private readonly IAnalyticsWrapper _analytics;
    private readonly ILogger _logger;
    private readonly ITriggeringApi _api;
    private readonly IMetagameClient _client;
    private readonly IQueueModule _queue;
    private readonly TriggerListener<TriggeringModule> _listener;

    /// <summary>True while the module sends an event of its own. Such events are ignored, as they could trigger themselves endlessly.</summary>
    private bool _isReporting;

    public TriggeringModule(IAnalyticsWrapper analytics, ILogger logger, ITriggeringApi api, IMetagameClient client, IQueueModule queue)
    {
        (_analytics, _logger, _api, _client, _queue) = (analytics, logger, api, client, queue);
        // The filter reads the flag and the dictionary each time it is called, so events
        // registered later count without a new listener.
        _listener = new TriggerListener<TriggeringModule>(name => !_isReporting && _events.ContainsKey(name), Evaluate);
    }

    public event OnLiveopsModuleInitialized? OnInitialize;

    public string ModuleName => "Triggering";

    public void Initialize()
    {
        _listener.Watch();
        _client.OnConnected += RegisterRoutes;
        _client.OnDisconnected += RemoveRoutes;
        // Covers a connection that was open before the handler was attached, as its event has
        // already passed.
        if (_client.IsConnected())
            RegisterRoutes(this, EventArgs.Empty);

        // Raised last, so that the listener and the routes are in place when the owner stops this
        // module's stopwatch.
        OnInitialize?.Invoke(new LiveopsModuleInitializedEventArgs(ModuleName, ModuleStage.Initialized));
    }

    public void RegistryEvent(EventInfo? info)
    {
        if (info == null)
        {
            _logger.LogError(Prefix + "The event info can't be null");
        }
        else if (string.IsNullOrEmpty(info.EventName))
        {
            _logger.LogError(Prefix + "The event id of the event info can't be null or empty");
        }
        else if (string.IsNullOrEmpty(info.Source))
        {
            _logger.LogError(Prefix + "The source cannot be null or empty");
        }
        else
        {
            // Runs before the check for repeats, so a repeated registration is reported too.
            Report("liveops_sdk:adding_event_info", new() { ["event_id"] = info.EventName, ["event_source"] = info.Source });
            _logger.LogInfo(Prefix + "Adding event info: {0} to events", info);
            // EventInfo is a record, so Contains compares name and source. Registering ("spin",
            // "A") twice stores it once, while ("spin", "B") becomes a second entry under the same
            // key.
            if (!_events.TryGetValue(info.EventName, out var known))
                _events[info.EventName] = [info];
            else if (known.Contains(info))
                _logger.LogInfo(Prefix + "Event info: {0} already registered", info);
            else
                known.Add(info);
        }
    }

    public void Dispose()
    {
        _listener.Dispose();
        _client.OnConnected -= RegisterRoutes;
        _client.OnDisconnected -= RemoveRoutes;
        // Removing the handlers does not end the push subscription, so it is ended here. Calling
        // the client directly, not RemoveRoutes, avoids a further analytics event.
        _client.Unsubscribe(ISpinWheels.Triggered);
    }

    private void RegisterRoutes(object? sender, EventArgs e)
    {
        _client.Subscribe(ISpinWheels.Triggered, Handle);
        Report("liveops_sdk:registering_routes");
    }

    private void RemoveRoutes(object? sender, EventArgs e)
    {
        _client.Unsubscribe(ISpinWheels.Triggered);
        Report("liveops_sdk:unregistering_routes");
    }

    private void Evaluate(TriggerEvent trigger)
    {
        Report("liveops_sdk:handle_event", new() { ["event_id"] = trigger.EventName });
        _logger.LogInfo(Prefix + "Handle event: {0}", trigger.EventName);
        // Success means only that the request was answered without an error; an action comes
        // later, through Handle. Without any response, the error event carries the status code "0"
        // and the message "response is null".
        _api.EvaluateEvent(
            trigger,
            () => Report("liveops_sdk:evaluate_request_success"),
            error => Report("liveops_sdk:evaluate_request_error", new() { ["error_message"] = error.ErrorMessage, ["status_code"] = error.StatusCode.ToString(CultureInfo.InvariantCulture) }));
    }

    private void Handle(MetagamePush push)
    {
        // The type is cast from a number in the push without a check. A number without a name in
        // ActionType, such as 7, is reported as "7", and the queue refuses it unless an executor
        // is registered for that value.
        var action = new HandleAction(push);
        Report("liveops_sdk:sent_action_to_queue_manager", new() { ["action_type"] = $"{action.Type}", ["liveops_trace_id"] = action.LiveopsTraceId, ["content_id"] = action.ContentId });
        _logger.LogInfo(Prefix + "handle action from metagame push: Type:{0} Trace Id:{1} Content Id:{2} Payload:{3}", action.Type, action.LiveopsTraceId, action.ContentId, action.Payload);
        _queue.Enqueue(action);
    }

    private void Report(string eventId, Dictionary<string, string>? parameters = null)
    {
        // The flag is set only for the duration of SendEvent, so it hides an event only if the
        // listener's filter runs within that call.
        _isReporting = true;
        _analytics.SendEvent(eventId, parameters);
        _isReporting = false;
    }
}
