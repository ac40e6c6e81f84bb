namespace Game.Match.Simulation;

/// <summary>Lets a routine wait for a number of ticks.</summary>
public sealed class WaitGameplayFor(int timeoutInTicks)
{
    private readonly int _startTick = GameCore.Tick;

    public bool KeepWaiting => GameCore.Tick - _startTick < timeoutInTicks;

    public static implicit operator Wait(WaitGameplayFor condition) => Wait.Until(() => !condition.KeepWaiting);
}
