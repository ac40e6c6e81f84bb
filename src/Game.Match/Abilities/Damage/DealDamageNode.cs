/*
 * Turns a list of colliders from the graph into damage when the node is entered, on the server
 * only. OnEnter resets both output flags, then passes each collider to TryHit, which looks up its
 * player and health, turns away allies, teammates and evading players, and leaves the damage
 * itself to Hurt. For a hit that counts, OnEnter sets wasApplied and raises the callbacks before
 * it goes on to the next collider. Both flags speak for the whole list, so a single success is
 * enough to set them.
 */
using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Players;
using Game.Platform.Reporting;

namespace Game.Match.Abilities;

/// <summary>On the server, damages all colliders of a list that are not on the player's side.</summary>
public sealed partial class DealDamageNode : SingleExecutionAbilityNode
{
    [Field(Alias = "damage")] public InputDataPort<int> DamagePort { get; set; } = new();

    [Field(Alias = "origin")] public ChangeHealthOrigin DamageOrigin { get; set; }

    /// <summary>Apply the player's chance of critical hits. Without it, the next two settings have no effect.</summary>
    [Field] public InputDataPort<bool> CheckForCritical { get; set; } = new();

    [Field] public InputDataPort<bool> IsCritical { get; set; } = new();

    [Field(Alias = "amplify")] public InputDataPort<bool> AmplifyDamagePort { get; set; } = new();

    [Field] public bool BypassInvincibility { get; set; }

    /// <summary>Whether to report hits on invincible targets as well.</summary>
    [Field] public bool NotifyInvincibility { get; set; }

    [Field] public bool HitSecondaryHealthControllerIfInvincible { get; set; }

    [Field(Alias = "colliders")] public InputDataPort<List<Collider>> CollidersInPort { get; set; } = new();

    [Field(Alias = "wasApplied")] public OutputDataPort<bool> BooleanOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    [Field(Alias = "hasHitPlayer")] public OutputDataPort<bool> WasPlayerHitOutPort { get; set; } = OutputDataPort<bool>.Unwired;

    [Field(Alias = "onDamage")] public List<DamageDealtCallbackNode> DamageDealtCallbacks { get; set; } = [];

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer)
            return;

        abilityInstance.SetData(WasPlayerHitOutPort, false);
        abilityInstance.SetData(BooleanOutPort, false);
        // A null list gives an empty span, so both flags stay false. Nothing, callbacks included,
        // may add or remove items of this list while the loop runs, because the span looks
        // straight into the list's storage.
        foreach (var collider in CollectionsMarshal.AsSpan(abilityInstance.GetData(CollidersInPort)))
        {
            if (!collider.Exists() || !TryHit(collider, abilitySystem, abilityInstance, out var target))
                continue;

            abilityInstance.SetData(BooleanOutPort, true);
            DamageDealtCallbacks.Raise(abilityInstance, target);
        }
    }

    private bool TryHit(Collider collider, AbilitySystem abilitySystem, IAbilityInstance abilityInstance, out AffectedTarget target)
    {
        var player = collider.GetComponent<PlayerController>();
        var health = collider.GetComponent<HealthController>();
        // Filled before the first return because an out parameter needs a value on each path; the
        // caller uses it only after true.
        target = new AffectedTarget(collider.SceneObject, player, health);
        if (!health.Exists())
            return false;

        if (player.Exists())
        {
            if (AbilitySystemUtils.IsAlly(abilitySystem, player) || IsSameTeam(abilitySystem.Controller, player) || Evades(player, health))
                return false;

            // Set before the damage is tried, so hasHitPlayer can be true while wasApplied stays
            // false.
            abilityInstance.SetData(WasPlayerHitOutPort, true);
        }

        try
        {
            return Hurt(health, abilitySystem, abilityInstance);
        }
        catch (Exception exception)
        {
            // An exception from Hurt costs only this target its hit, and the loop goes on.
            // Exceptions from the callbacks are not caught here, since they are raised outside
            // this try.
            ObservabilityToolsWrapper.RecordException(exception);
            return false;
        }
    }

    /// <summary>
    /// An owner without a team matches nobody, so two players who both lack a team do not count as
    /// teammates.
    /// </summary>
    private static bool IsSameTeam(PlayerController? owner, PlayerController player) =>
        owner.Exists() && owner.Profile is { TeamId: { } team } && player.Profile?.TeamId == team;

    /// <summary>Spares a target that is immune for a moment, and lets it show that it dodged.</summary>
    private bool Evades(PlayerController player, HealthController health)
    {
        if (!AbilitySystemUtils.IsQuicklyImmune(player))
            return false;

        if (NotifyInvincibility && player.GetComponent<IDodgeable>() is { } dodgeable && dodgeable.CanDodge())
            player.GetComponent<IDodge>()?.OnDodge();

        // An immune player is still hit if the setting is on and his secondary health is in use;
        // the dodge above has been shown by then.
        return !(HitSecondaryHealthControllerIfInvincible && health.IsUsingSecondaryHealth);
    }

    private bool Hurt(HealthController health, AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var damage = abilityInstance.GetData(DamagePort);
        var isCritical = false;
        if (abilityInstance.GetData(CheckForCritical))
        {
            if (abilitySystem.GetComponent<DamageController>() is { } modifiers)
                damage = modifiers.ApplyCriticalModifier(damage, out isCritical);

            // Each source can only add the critical mark: the player's chance, the graph's flag
            // and the target's own amplification are joined with "or".
            isCritical |= abilityInstance.GetData(IsCritical);
            if (abilityInstance.GetData(AmplifyDamagePort))
            {
                // Passed by ref so that the mark can be read back from the hit afterwards. It
                // carries the damage as already raised by a critical.
                var hit = abilityInstance.CreateHit(damage, isCritical: false);
                damage = health.AmplifyDamage(ref hit, out _);
                isCritical |= hit.IsCritical;
            }
        }

        // TakeDamage runs first in any case. If it refuses, an invincible target still counts as
        // hit when such hits are to be reported, so the callbacks run for it too.
        return health.TakeDamage(damage, abilitySystem.SceneObject, DamageOrigin, BypassInvincibility, isCritical) || (NotifyInvincibility && health.Invincible);
    }
}
