namespace Engine;

/// <summary>A handle to a coroutine that a component started.</summary>
public readonly struct Routine
{
    private readonly RoutineState? _state;
    private readonly int _run;

    internal Routine(RoutineState state)
    {
        _state = state;
        _run = state.Run;
    }

    public bool IsRunning => _state != null && _state.Run == _run;

    /// <summary>Ends the coroutine; does nothing if it has already ended.</summary>
    public void Stop() => State?.Stop();

    /// <summary>Whether the coroutine failed or was stopped, and so may not have completed its work.</summary>
    internal bool IsBroken => _state != null && _state.BrokenRun == _run;

    internal RoutineState? State => IsRunning ? _state : null;
}
