namespace Game.Match.Simulation;

/// <summary>Repeats an action at an interval of ticks; its owner steps it once a tick.</summary>
/// <param name="deltaInMilliseconds">Time between two runs, rounded up to ticks; 0 runs with every step.</param>
/// <param name="action">What to run.</param>
/// <param name="delayInMilliseconds">Time before the first run, rounded up to ticks.</param>
/// <param name="repeatTimes">How often to run; a negative number never ends.</param>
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
