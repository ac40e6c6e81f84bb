using Game.Account.RemoteActions;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.LiveOps.RemoteActions;

/// <summary>Passes analytics events to a live-ops module.</summary>
/// <remarks>
/// Events are usually handled immediately. Those of a match wait until its end. Large numbers of events are distributed over several frames, in their
/// order. Events that the module itself causes while it handles another one are ignored (reentrancy).
/// </remarks>
/// <typeparam name="TModule">The module. Analytics accepts only one listener of each class, so each module needs its own type.</typeparam>
/// <param name="isTrigger">Returns true if the module needs events of this name. Called for every event of the game.</param>
public sealed partial class TriggerListener<TModule>(Func<string, bool> isTrigger, Action<TriggerEvent> handle) : IAnalyticsLogger, IDisposable
{
    private const int MostEachFrame = 4;
    private const int MostWaiting = 1000;

    private readonly Queue<TriggerEvent> _waiting = [];
    private readonly CancellationTokenSource _end = new();
    private double _frame = -1;
    private int _handledInFrame;
    private bool _isHandling;
    private bool _isBusy;

    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }

    public void Watch() => Analytics.AddLogger(this);

    /// <summary>Removes the listener from analytics, which exists longer than the module.</summary>
    public void Dispose()
    {
        Analytics.RemoveLogger(this);
        _waiting.Clear();
        _end.Cancel();
    }

    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (_isHandling || !isTrigger(eventId) || _end.IsCancellationRequested)
            return;

        // The limit keeps the memory small if an event occurs in every frame of a match.
        if (_waiting.Count < MostWaiting)
            _waiting.Enqueue(new TriggerEvent(eventId, parameters));

        if (!_isBusy)
            HandleAll().Forget();
    }

    private async Task HandleAll()
    {
        _isBusy = true;
        while (_waiting.Count > 0)
        {
            if (Session.InGameplay)
                await GameTask.Until(static () => !Session.InGameplay, _end.Token);
            else if (IsFrameFull())
                await GameTask.NextFrame(_end.Token);
            else
                Handle(_waiting.Dequeue());
        }

        _isBusy = false;
    }

    private bool IsFrameFull()
    {
        var frame = Runtime.Current.Time.UnscaledNow;
        if (frame != _frame)
            (_frame, _handledInFrame) = (frame, 0);

        return _handledInFrame++ >= MostEachFrame;
    }

    private void Handle(TriggerEvent trigger)
    {
        _isHandling = true;
        Guard.Run(handle, trigger);
        _isHandling = false;
    }
}
