/*
 * Applies the status of ApplyStatusNode to a list of colliders instead of the player. The base
 * OnEnter checks server and condition, works out duration and attributes once for all targets,
 * then calls Apply. Each target with a StatusSystem overwrites the inherited outputs before its
 * callbacks are raised, so after the loop they hold the values of the last such target.
 */
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, gives a status to all colliders of a list.</summary>
public sealed partial class ApplyStatusOnColliderNode : ApplyStatusNode
{
    [Field(Alias = "colliders")] public InputDataPort<List<Collider>> CollidersAffected { get; set; } = new();

    [Field(Alias = "onApply")] public List<DamageDealtCallbackNode> OnApplyStatusCallbacks { get; set; } = [];

    /// <summary>Called for targets that have health but cannot have a status.</summary>
    [Field(Alias = "onOther")] public List<DamageDealtCallbackNode> OnStatusNotAppliedCallbacks { get; set; } = [];

    protected override void Apply(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // A null list gives an empty span. Callbacks run inside this loop and must not add to or
        // remove from the list, as the span does not follow such changes.
        foreach (var collider in CollectionsMarshal.AsSpan(abilityInstance.GetData(CollidersAffected)))
        {
            if (!collider.Exists())
                continue;

            var status = collider.GetComponent<StatusSystem>();
            var health = collider.GetComponent<HealthController>();
            if (status.Exists())
                ApplyAndTell(status, abilityInstance);
            else if (!health.Exists())
                continue;

            var target = new AffectedTarget(collider.SceneObject, collider.GetComponent<PlayerController>(), health);
            (status.Exists() ? OnApplyStatusCallbacks : OnStatusNotAppliedCallbacks).Raise(abilityInstance, target);
        }
    }
}
