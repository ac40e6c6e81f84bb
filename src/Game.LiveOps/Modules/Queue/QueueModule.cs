/*
 * Keeps a list of requested actions without duplicates. An executor must be registered with
 * AddExecutor before Enqueue accepts actions of its type. Enqueue logs refusals and reports each
 * outcome to analytics. An accepted action stays in the list for the life of the module, so an
 * equal one is refused from then on.
 */
using Game.Platform.Logs;

namespace Game.LiveOps.Modules;

/// <summary>Collects actions and their executors. Does not execute them: players open the triggered content themselves.</summary>
public sealed class QueueModule : IQueueModule, ILiveopsModule
{
    private const string Prefix = "Queue Manager - ";

    private readonly List<QueueExecutionCallback> _callbacks = [];
    private readonly Dictionary<ActionType, IActionExecutor<AActionBase>> _executors = [];
    private readonly List<AActionBase> _queue = [];
    private readonly ILogger _logger;
    private readonly IAnalyticsWrapper _analytics;

    public QueueModule(QueueExecutionCallback? mayExecute, ILogger logger, IAnalyticsWrapper analytics)
    {
        (_logger, _analytics) = (logger, analytics);
        // Needs the logger, which is therefore set first. The result is ignored: an invalid
        // callback is logged, but the module is created nevertheless.
        AddQueueExecutionCallback(mayExecute);
    }

    public event OnLiveopsModuleInitialized? OnInitialize;

    public string ModuleName => "Queue";

    public void Initialize() => OnInitialize?.Invoke(new LiveopsModuleInitializedEventArgs(ModuleName, ModuleStage.Initialized));

    /// <returns>False if the callback is invalid.</returns>
    public bool AddQueueExecutionCallback(QueueExecutionCallback? callback)
    {
        // Covers both a missing record and a record that holds no function, which the non-nullable
        // type does not rule out at run time.
        if (callback?.Callback == null)
        {
            _logger.LogError("The queue execution callback cannot be null");
            return false;
        }

        if (string.IsNullOrEmpty(callback.Source))
        {
            _logger.LogError("The queue execution source cannot be null or empty");
            return false;
        }

        _callbacks.Add(callback);
        return true;
    }

    public void AddExecutor(ActionType type, IActionExecutor<AActionBase> executor)
    {
        // TryAdd keeps the first executor. A later one for the same type is not stored, so Dispose
        // does not reach it and it remains its caller's to dispose.
        var isFirst = _executors.TryAdd(type, executor);
        if (!isFirst)
            _logger.LogError(Prefix + "The type:{0} already registered", type);

        _analytics.SendEvent(isFirst ? "liveops_sdk:executor_added_with_success" : "liveops_sdk:already_has_action_executor", new() { ["action_type"] = $"{type}" });
    }

    public void Enqueue(AActionBase? action)
    {
        // The null check has to come first, since the other branches read the action's type.
        if (action == null)
        {
            _logger.LogInfo(Prefix + "Action is null");
            _analytics.SendEvent("liveops_sdk:action_null");
        }
        else if (!_executors.ContainsKey(action.Type))
        {
            _logger.LogInfo(Prefix + "Action type: {0} not available", action.Type);
            Report("liveops_sdk:action_executor_null", action);
        }
        else if (_queue.Contains(action))
        {
            // Contains uses the equality of AActionBase, which leaves out the trace id. Two Wheel
            // actions with the content id "12" and the same payload, but the trace ids "a" and
            // "b", are equal, so the second one ends here.
            _logger.LogInfo(Prefix + "Action type: {0} already on action queue", action.Type);
            Report("liveops_sdk:action_already_on_execution_queue", action);
        }
        else
        {
            _queue.Add(action);
            Report("liveops_sdk:action_enqued_with_success", action);
        }
    }

    /// <summary>
    /// Disposes the executors that AddExecutor has accepted; their owners hand them over by
    /// registering them.
    /// </summary>
    public void Dispose()
    {
        _analytics.SendEvent("liveops_sdk:disposing_action_executors");
        foreach (var executor in _executors.Values)
            executor.Dispose();
    }

    private void Report(string eventId, AActionBase action) =>
        _analytics.SendEvent(eventId, new() { ["action_type"] = $"{action.Type}", ["liveops_trace_id"] = action.LiveopsTraceId, ["content_id"] = action.ContentId });
}
