/*
 * Hurts each target that passes the inherited target filter and then the graph's condition. Damage
 * and critical flag are read from the graph at the moment of the hit, and the answer of TakeDamage
 * goes back into the graph.
 */
using Game.Match.Health;

namespace Game.Match.Abilities;

/// <summary>On the server, hurts the target.</summary>
public sealed partial class ApplyDamageCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "damage")] public InputDataPort<int> DamageData { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin DamageOrigin { get; set; }

    [Field] public InputDataPort<bool> IsCritical { get; set; } = new();

    /// <summary>What is no player is hurt without word of it.</summary>
    [Field] public bool NotifyOnlyIfPlayer { get; set; }

    [Field(Alias = "wasApplied")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        var abilitySystem = origin.AbilitySystemObject;
        if (!abilitySystem.IsServer || !target.HealthController.Exists())
            return;

        var wasApplied = target.HealthController.TakeDamage(
            origin.GetData(DamageData), abilitySystem.SceneObject, DamageOrigin, bypassInvincibility: false, origin.GetData(IsCritical));
        // With NotifyOnlyIfPlayer set, a hit on something that is no player writes nothing here,
        // so it does not replace the result of an earlier hit on a player.
        if (target.IsPlayer || !NotifyOnlyIfPlayer)
            origin.SetData(BooleanOutPort, wasApplied);
    }
}
