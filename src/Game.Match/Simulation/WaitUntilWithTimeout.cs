namespace Game.Match.Simulation;

/// <summary>Lets a routine wait for a condition, but not much longer than some ticks of the match.</summary>
public sealed class WaitUntilWithTimeout(Func<bool> predicate, int timeoutInTicks)
{
    private readonly int _startTick = GameCore.Tick;

    /// <summary>False when the time ran out or the condition failed.</summary>
    public bool WasConditionMet { get; private set; }

    /// <summary>What the condition threw, which ends the wait.</summary>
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
