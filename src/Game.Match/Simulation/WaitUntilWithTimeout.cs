namespace Game.Match.Simulation;

/// <summary>Lets a routine wait for a condition, with a timeout in ticks.</summary>
public sealed class WaitUntilWithTimeout(Func<bool> predicate, int timeoutInTicks)
{
    private readonly int _startTick = GameCore.Tick;

    /// <summary>Whether the condition was met; false after a timeout or an exception.</summary>
    public bool WasConditionMet { get; private set; }

    /// <summary>The exception thrown by the condition, which ends the wait.</summary>
    public Exception? Exception { get; private set; }

    public bool KeepWaiting
    {
        get
        {
            try
            {
                WasConditionMet = predicate();
            }
            catch (Exception exception)
            {
                Exception = exception;
                return false;
            }

            return !WasConditionMet && GameCore.Tick - _startTick <= timeoutInTicks;
        }
    }

    public static implicit operator Wait(WaitUntilWithTimeout condition) => Wait.Until(() => !condition.KeepWaiting);
}
