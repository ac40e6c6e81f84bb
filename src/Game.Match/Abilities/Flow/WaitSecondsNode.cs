/*
 * Counts down a fixed number of ticks set on entry, and ends early if the run is cancelled.
 */
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Lets time pass.</summary>
public sealed partial class WaitSecondsNode : CancelableNode
{
    private int _waitTicks;

    [Field] public float Seconds { get; set; }

    protected override bool ExitCondition => _waitTicks < 1;

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance) => _waitTicks--;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>
    /// Rounds up, so a part of a tick counts as a whole one: 1.5 ticks become 2.
    /// </summary>
    protected override void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        _waitTicks = (int)MathF.Ceiling(Seconds * GameConstants.TicksPerSecond);
}
