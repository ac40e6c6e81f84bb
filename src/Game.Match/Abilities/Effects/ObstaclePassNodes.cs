using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>Lets the player walk through obstacles until <see cref="DisablePlayerObstaclePassNode"/> runs in the same graph, in this run or another one.</summary>
public sealed partial class EnablePlayerObstaclePassNode : AbilityNodeBase
{
    internal const string IsOnKey = "ObstaclesBombPass";

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<ObstaclePassPlayerController>() is { } pass)
            pass.StartPlayerObstaclePass();

        abilityInstance.WritePersistentData(IsOnKey, true);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.TryGetPersistentData(IsOnKey, out var value) && value is false;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => OnBreak(abilitySystem);

    public override void OnBreak(AbilitySystem abilitySystem)
    {
        if (abilitySystem.GetComponent<ObstaclePassPlayerController>() is { } pass)
            pass.StopPlayerObstaclePass();
    }
}

/// <summary>Lets obstacles stop the player again.</summary>
public sealed partial class DisablePlayerObstaclePassNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentData(EnablePlayerObstaclePassNode.IsOnKey, false);
}
