using Game.Account.RemoteActions;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.LiveOps.RemoteActions;

/// <summary>Brings a live-ops module those analytics events that it waits for.</summary>
/// <remarks>
/// Usually it hears of them at once. What happens in a match waits for its end, and like everything that comes in large numbers is
/// then handled over several frames, in its order. What the module itself reports while it handles an event triggers nothing (reentrancy).
/// </remarks>
/// <typeparam name="TModule">Whose listener it is, since analytics takes one of each class.</typeparam>
/// <param name="isTrigger">Tells by its name whether an event concerns the module; it is asked for every event of the game.</param>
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

    /// <summary>Analytics outlives whoever listens.</summary>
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

        // Something that is reported in every frame of a match must not fill the memory.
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
