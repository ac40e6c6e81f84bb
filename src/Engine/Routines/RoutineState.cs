namespace Engine;

/// <summary>The state of a running coroutine; the object is reused.</summary>
internal sealed class RoutineState
{
    private RoutineState? _nextOfOwner;
    private RoutineState? _previousOfOwner;
    private bool _isStepping;

    /// <summary>Changes when the coroutine ends, so that old handles cannot affect the next coroutine that uses this object.</summary>
    public int Run { get; private set; }

    /// <summary>The last run that failed or was stopped.</summary>
    public int BrokenRun { get; private set; } = -1;

    public IEnumerator<Wait>? Steps { get; private set; }
    public Behaviour? Owner { get; private set; }
    public Wait Waiting { get; set; }
    public int WaitingSinceFrame { get; set; }
    public double Due { get; set; }

    /// <summary>
    /// The linked list of coroutines that wait for this one: its first entry, and this coroutine's successor in another such list.
    /// </summary>
    public RoutineState? FirstWaiter { get; set; }
    public RoutineState? NextWaiter { get; set; }

    public bool IsOver => Steps == null;

    public void Begin(Behaviour owner, IEnumerator<Wait> steps)
    {
        Owner = owner;
        Steps = steps;
        _nextOfOwner = owner.FirstRoutine;
        if (_nextOfOwner != null)
            _nextOfOwner._previousOfOwner = this;

        owner.FirstRoutine = this;
    }

    /// <summary>Runs until the next wait; false when the coroutine has ended.</summary>
    public bool MoveNext()
    {
        var steps = Steps!;
        _isStepping = true;
        var moved = false;
        try
        {
            moved = steps.MoveNext();
            if (moved)
                Waiting = steps.Current;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            Stop();
        }

        _isStepping = false;
        if (IsOver)
            Dispose(steps);

        return moved && !IsOver;
    }

    /// <summary>Stops the coroutine, and with it those that wait for it, because the result they wait for will never come.</summary>
    public void Stop()
    {
        if (IsOver)
            return;

        var steps = Steps!;
        BrokenRun = Run;
        End();
        if (!_isStepping)
            Dispose(steps);

        for (var waiter = FirstWaiter; waiter != null; waiter = waiter.NextWaiter)
            waiter.Stop();
    }

    /// <summary>Removes the coroutine from its owner. The queue or list that still contains this object frees it for reuse.</summary>
    public void End()
    {
        Run++;
        Steps = null;
        if (_previousOfOwner != null)
            _previousOfOwner._nextOfOwner = _nextOfOwner;
        else
            Owner!.FirstRoutine = _nextOfOwner;

        if (_nextOfOwner != null)
            _nextOfOwner._previousOfOwner = _previousOfOwner;

        Owner = null;
        _nextOfOwner = null;
        _previousOfOwner = null;
        Waiting = default;
    }

    private static void Dispose(IEnumerator<Wait> steps)
    {
        try
        {
            steps.Dispose();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
