/*
 * Keeps a node running while the player may pass obstacles and ends it through a flag in the
 * ability's persistent data. Entering starts the pass and writes true; the disabling node only
 * writes false, and the pass stops once ShouldExit has seen that.
 */
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>Lets the player walk through obstacles until <see cref="DisablePlayerObstaclePassNode"/> runs in the same graph, in this run or another one.</summary>
public sealed partial class EnablePlayerObstaclePassNode : AbilityNodeBase
{
    internal const string IsOnKey = "ObstaclesBombPass";

    /// <summary>
    /// Kept from entry, so that the same component is stopped that was started; null if there is
    /// nothing to stop.
    /// </summary>
    private ObstaclePassPlayerController? _pass;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _pass = abilitySystem.GetComponent<ObstaclePassPlayerController>();
        if (_pass.Exists())
            _pass.StartPlayerObstaclePass();

        // Overwrites a false left by an earlier run, which would otherwise end this node at the
        // first ShouldExit.
        abilityInstance.WritePersistentData(IsOnKey, true);
    }

    /// <summary>
    /// A missing entry keeps the node running; only a stored false ends it.
    /// </summary>
    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.TryGetPersistentData(IsOnKey, out var value) && value is false;

    public override void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => OnBreak(abilitySystem, abilityInstance);

    public override void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (_pass.Exists())
            _pass.StopPlayerObstaclePass();

        _pass = null;
    }
}

/// <summary>Lets obstacles stop the player again.</summary>
public sealed partial class DisablePlayerObstaclePassNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentData(EnablePlayerObstaclePassNode.IsOnKey, false);
}
