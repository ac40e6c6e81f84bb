namespace Game.Match.Simulation;

/// <summary>Repeats an action at an interval of ticks. Its owner calls it once a tick.</summary>
/// <param name="deltaInMilliseconds">Milliseconds between two runs, rounded up to ticks; 0 runs in every tick.</param>
/// <param name="action">The action to run.</param>
/// <param name="delayInMilliseconds">Milliseconds before the first run, rounded up to ticks.</param>
/// <param name="repeatTimes">The number of runs; negative for no end.</param>
public sealed class ActionScheduler(int deltaInMilliseconds, Action? action, int delayInMilliseconds, int repeatTimes)
{
    private readonly int _ticksDelta = ToTicks(deltaInMilliseconds);
    private Action? _action = action;
    private int _currentTick = ToTicks(delayInMilliseconds);
    private int _repeat = repeatTimes;

    public void Step()
    {
        if (_repeat == 0)
            return;

        if (_currentTick < 1)
        {
            _action?.Invoke();
            _currentTick = _ticksDelta;
            if (_repeat > 0 && --_repeat == 0)
                _action = null;
        }

        _currentTick--;
    }

    private static int ToTicks(int milliseconds) => (int)MathF.Ceiling(milliseconds * 0.02f);
}
