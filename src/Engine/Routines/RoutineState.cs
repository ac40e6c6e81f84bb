namespace Engine;

/// <summary>The reusable memory of one running coroutine.</summary>
internal sealed class RoutineState
{
    private RoutineState? _nextOfOwner;
    private RoutineState? _previousOfOwner;
    private bool _isStepping;

    /// <summary>Changes when the routine ends, so that old handles do not reach the next user of this memory.</summary>
    public int Run { get; private set; }

    /// <summary>The last run that failed or was stopped.</summary>
    public int BrokenRun { get; private set; } = -1;

    public IEnumerator<Wait>? Steps { get; private set; }
    public Behaviour? Owner { get; private set; }
    public Wait Waiting { get; set; }
    public int WaitingSinceFrame { get; set; }
    public double Due { get; set; }

    /// <summary>The first of the routines that wait for this one, and the next one that waits for the same as this one.</summary>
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

    /// <summary>Runs up to the next wait; false when the routine is over.</summary>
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

    /// <summary>Ends the routine early, and with it those that wait for it: what they wait for will never come.</summary>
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

    /// <summary>Takes the routine from its owner; whoever holds the memory gives it back.</summary>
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
