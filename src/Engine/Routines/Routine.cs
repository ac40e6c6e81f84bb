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

    /// <summary>Ends the routine where it waits; one that ended before stays as it is.</summary>
    public void Stop() => State?.Stop();

    /// <summary>It failed or was stopped, so that what it was to do may not be done.</summary>
    internal bool IsBroken => _state != null && _state.BrokenRun == _run;

    internal RoutineState? State => IsRunning ? _state : null;
}
