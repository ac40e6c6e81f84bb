namespace Engine;

/// <summary>Completes the awaits of a runtime when their frame or time has come.</summary>
internal sealed class AwaitQueue : IRuntimeService
{
    private const double Rounding = 1e-6;

    /// <summary>How long awaited work may run within one frame, in seconds.</summary>
    private const double ShortestWork = 0.016, LongestWork = 0.032;

    private List<PendingAwait> _waiting = [];
    private List<PendingAwait> _taken = [];
    private List<PendingAwait> _endOfFrame = [];
    private List<PendingAwait> _ending = [];
    private Runtime _runtime = null!;
    private Time _time = null!;
    private double _start;
    private double _end;
    private double _work = ShortestWork;

    /// <summary>Whether awaited work has used up its time in this frame.</summary>
    public bool IsFrameFull => _time.RealNow - _start >= _work;

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        _time = runtime.Time;
        runtime.Loop.On(FramePhase.Routines, RunWaiting, order: 50);
        runtime.Loop.On(FramePhase.EndOfFrame, RunEndOfFrame, order: 50);
    }

    public Task Add(PendingAwait pending, bool endOfFrame)
    {
        if (pending.Cancellation.IsCancellationRequested)
            return Task.FromCanceled(pending.Cancellation);

        pending.Frame = _time.FrameCount;
        pending.Due = _time.On(pending.Clock) + pending.Seconds - Rounding;
        (endOfFrame ? _endOfFrame : _waiting).Add(pending);
        return pending.Task;
    }

    private Profiler.Scope Measure(PendingAwait pending) =>
        _runtime.Profiler is { IsRecording: true } profiler ? profiler.Measure(TraceNames.WaiterOf(pending.Task)) : default;

    private void RunWaiting()
    {
        if (_waiting.Count == 0)
            return;

        // On slow devices, where rendering takes long, work may also run longer in each frame.
        _start = _time.RealNow;
        _work = Math.Clamp(_start - _end, ShortestWork, LongestWork);
        (_waiting, _taken) = (_taken, _waiting);
        foreach (var pending in _taken)
        {
            // The awaiting code continues inside the call that completes the task.
            using var measured = Measure(pending);
            if (!pending.TryEnd(_time))
                _waiting.Add(pending);
        }

        _taken.Clear();
        _end = _time.RealNow;
    }

    private void RunEndOfFrame()
    {
        if (_endOfFrame.Count == 0)
            return;

        (_endOfFrame, _ending) = (_ending, _endOfFrame);
        foreach (var pending in _ending)
        {
            using var measured = Measure(pending);
            if (!pending.TryCancel())
                pending.TrySetResult();
        }

        _ending.Clear();
    }
}
