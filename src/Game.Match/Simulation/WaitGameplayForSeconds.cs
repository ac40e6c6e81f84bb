namespace Game.Match.Simulation;

/// <summary>Lets a routine wait until more than a number of ticks has passed.</summary>
public sealed class WaitGameplayForSeconds(int timeoutInTicks)
{
    private readonly int _startTick = GameCore.Tick;

    public bool KeepWaiting => GameCore.Tick - _startTick <= timeoutInTicks;

    public static implicit operator Wait(WaitGameplayForSeconds condition) => Wait.Until(() => !condition.KeepWaiting);
}
