/*
 * Advances coroutines from one wait to the next. Start runs a new one at once through Advance,
 * which steps it until Park puts it into the queue for its wait or behind another routine. Each
 * phase of the loop calls Run on its own queue, which advances the ready coroutines and queues the
 * others again. Coroutines that are over go through Release, which recycles their state and
 * resumes their waiters.
 */
namespace Engine;

/// <summary>Runs the coroutines of a runtime.</summary>
internal sealed class RoutineRunner : IRuntimeService
{
    // Rounding errors in the sum of frame times must not delay the end of a wait by a frame.
    private const double Rounding = 1e-6;

    private readonly Stack<RoutineState> _free = new();
    private readonly Stack<DelayedCall> _freeDelays = new();
    private readonly Queue _frame = new();
    private readonly Queue _fixedStep = new();
    private readonly Queue _endOfFrame = new();
    private Profiler _profiler = null!;
    private Time _time = null!;

    public void Attach(Runtime runtime)
    {
        _profiler = runtime.Profiler;
        _time = runtime.Time;
        runtime.Loop.On(FramePhase.Routines, () => Run(_frame));
        runtime.Loop.On(FramePhase.FixedStep, () => Run(_fixedStep), order: 1000);
        runtime.Loop.On(FramePhase.EndOfFrame, () => Run(_endOfFrame));
    }

    public Routine Start(Behaviour owner, IEnumerator<Wait> steps)
    {
        if (!_free.TryPop(out var state))
            state = new RoutineState();

        state.Begin(owner, steps);
        // The handle is made before the first step, because the coroutine may end inside Advance
        // and its state then returns to the free stack.
        var handle = new Routine(state);
        Advance(state);
        return handle;
    }

    public DelayedCall Delay(float seconds, Action call)
    {
        if (!_freeDelays.TryPop(out var delay))
            delay = new DelayedCall(_freeDelays);

        delay.Begin(seconds, call);
        return delay;
    }

    private void Run(Queue queue)
    {
        foreach (var state in queue.TakeAll())
        {
            // A coroutine stopped while it was queued stays there until this point, where its
            // state is released and its waiters continue.
            if (state.IsOver)
                Release(state);
            else if (IsReady(state))
                Advance(state);
            else
                queue.Add(state);
        }
    }

    /// <summary>
    /// Waits for a fixed step or the end of a frame need no test, since their queues run only in
    /// that phase.
    /// </summary>
    private bool IsReady(RoutineState state) =>
        state.Waiting.What switch
        {
            Wait.Kind.Frame => _time.FrameCount > state.WaitingSinceFrame,
            Wait.Kind.Seconds => _time.FrameCount > state.WaitingSinceFrame && _time.Now >= state.Due,
            Wait.Kind.Condition => Holds(state),
            _ => true,
        };

    /// <summary>Runs the coroutine until a wait that has not ended yet.</summary>
    private void Advance(RoutineState state)
    {
        using var measured = _profiler.Measure(state.Steps?.GetType() ?? typeof(RoutineState));
        while (!state.IsOver && state.MoveNext())
        {
            if (Park(state))
                return;
        }

        // The steps ran out normally; a stopped coroutine is already over and must not be ended
        // again.
        if (!state.IsOver)
            state.End();

        Release(state);
    }

    /// <summary>Puts the coroutine into the queue for its wait; false when the wait has already ended.</summary>
    private bool Park(RoutineState state)
    {
        var wait = state.Waiting;
        switch (wait.What)
        {
            case Wait.Kind.EndOfFrame:
                _endOfFrame.Add(state);
                return true;
            case Wait.Kind.FixedStep:
                _fixedStep.Add(state);
                return true;
            case Wait.Kind.Routine:
                return ParkBehind(wait.Other, state);
            case Wait.Kind.Condition when Holds(state):
                return false;
            default:
                state.WaitingSinceFrame = _time.FrameCount;
                // At time 10, a wait of 0.5 is due at 10.499999, so a sum of frame times that
                // falls just short still counts.
                state.Due = _time.Now + wait.Length - Rounding;
                _frame.Add(state);
                return true;
        }
    }

    private static bool ParkBehind(Routine other, RoutineState state)
    {
        if (other.IsBroken)
            state.Stop();

        // The awaited routine is no longer running, so there is nothing to wait for and Advance
        // goes on at once.
        if (other.State is not { } awaited)
            return false;

        if (awaited.FirstWaiter is not { } last)
        {
            awaited.FirstWaiter = state;
            return true;
        }

        // Appending at the end of the chain lets waiters resume in the order in which they began
        // to wait.
        while (last.NextWaiter != null)
            last = last.NextWaiter;

        last.NextWaiter = state;
        return true;
    }

    private static bool Holds(RoutineState state)
    {
        try
        {
            return state.Waiting.Condition!();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            state.Stop();
            // True sends the failed coroutine on to Advance, which finds it over and releases it
            // instead of testing the condition again.
            return true;
        }
    }

    /// <summary>Frees the state for reuse, and continues the coroutines that waited for this one.</summary>
    private void Release(RoutineState state)
    {
        // The waiters are detached before the state is pushed, because a resumed waiter may start
        // a routine that takes this state.
        var waiter = state.FirstWaiter;
        state.FirstWaiter = null;
        _free.Push(state);
        while (waiter != null)
        {
            // The link is read and cleared before Advance, which may park the waiter behind
            // another routine and set a new link.
            var next = waiter.NextWaiter;
            waiter.NextWaiter = null;
            Advance(waiter);
            waiter = next;
        }
    }

    /// <summary>Coroutines in the order in which they began to wait; those added during a run belong to the next one.</summary>
    private sealed class Queue
    {
        private List<RoutineState> _waiting = [];
        private List<RoutineState> _taken = [];

        public void Add(RoutineState state) => _waiting.Add(state);

        public List<RoutineState> TakeAll()
        {
            // The list from the previous call is emptied and becomes the one that Add fills, so
            // the caller can loop over the result while coroutines are added. The result is valid
            // until the next call.
            _taken.Clear();
            (_waiting, _taken) = (_taken, _waiting);
            return _taken;
        }
    }
}
