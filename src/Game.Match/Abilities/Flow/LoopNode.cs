namespace Game.Match.Abilities;

/// <summary>Enters other steps at regular ticks, which are the same for all players.</summary>
public sealed partial class LoopNode : AbilityNodeBase
{
    [Field(Alias = "until")] public InputDataPort<bool> ShouldExitPort { get; set; } = new();

    [Field(Alias = "untilDeath")] public InputDataPort<bool> ShouldExitOnDeath { get; set; } = new();

    /// <summary>Interval in ticks. The loop acts in each tick that is a multiple of it.</summary>
    [Field(Alias = "interval")] public InputDataPort<int> TickInterval { get; set; } = new();

    [Field(Alias = "each")] public AbilityFlowPort LoopPort { get; set; } = AbilityFlowPort.Unwired;

    protected internal override AbilityFlowPort? Fork => LoopPort;

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        var interval = abilityInstance.GetData(TickInterval);
        if (interval == 0 ? tick == 0 : tick % interval == 0)
            abilitySystem.GoToNext(abilitySystem, abilityInstance, LoopPort.Connections);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        (abilityInstance.GetData(ShouldExitOnDeath) && IsDead(abilitySystem)) || abilityInstance.GetData(ShouldExitPort);

    /// <summary>A player who is only knocked down may come back, so the loop goes on.</summary>
    private static bool IsDead(AbilitySystem abilitySystem) =>
        !abilitySystem.HealthController.Exists() || abilitySystem.HealthController.IsReallyDead();
}
