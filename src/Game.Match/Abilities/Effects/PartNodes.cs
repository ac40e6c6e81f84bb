using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Abilities;

/// <summary>Calls a method on a component of the player. Does nothing if the player lacks the component.</summary>
public abstract partial class PartNode<TPart>(Action<TPart> act, bool onServerOnly = false) : SingleExecutionAbilityNode where TPart : Component
{
    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if ((abilitySystem.IsServer || !onServerOnly) && abilitySystem.GetComponent<TPart>() is { } part)
            act(part);
    }
}

public sealed partial class RemoveAllMovementLocksNode() : PartNode<MovementController>(static movement => movement.RemoveAllMovementLocks(), onServerOnly: true);
public sealed partial class RemoveAllInventoryLocks() : PartNode<GameInventoryController>(static inventory => inventory.RemoveAllInventoryLocks());
public sealed partial class UnlockRotationNode() : PartNode<PlayerController>(static player => player.UnlockRotation(), onServerOnly: true);

/// <summary>Updates the biome under the player at once.</summary>
public sealed partial class ForceUpdateBiomeControllerNode() : PartNode<BiomeController>(static biome => biome.ForceUpdate());

/// <summary>Changes a setting of a player's component until another step restores it.</summary>
/// <param name="set">Changes the setting.</param>
/// <param name="atRest">Value of the setting while no ability changes it.</param>
/// <param name="isCounted">True if the setting has to be restored as often as it was changed.</param>
/// <param name="onServerOnly">True if only the server changes the setting, because the clients follow it.</param>
public abstract partial class HoldingPartNode<TPart>(Action<TPart, bool> set, bool atRest, bool isCounted, bool onServerOnly)
    : SingleExecutionAbilityNode, IHoldingStep where TPart : Component
{
    HeldThing IHoldingStep.Held => new(set, IsCounted: isCounted);

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if ((!abilitySystem.IsServer && onServerOnly) || abilitySystem.GetComponent<TPart>() is not { } part)
            return;

        var value = GetValue(abilityInstance);
        set(part, value);
        abilityInstance.Hold(this, isTaken: value != atRest);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<TPart>() is { } part && MayRest(abilitySystem))
            set(part, atRest);
    }

    protected abstract bool GetValue(IAbilityInstance abilityInstance);

    /// <summary>False if something else still needs the changed setting.</summary>
    protected virtual bool MayRest(AbilitySystem abilitySystem) => true;
}

/// <summary>Switches a setting of a player's component on or off.</summary>
public abstract partial class SwitchNode<TPart>(Action<TPart, bool> set, bool atRest = false, bool isCounted = false, bool onServerOnly = false)
    : HoldingPartNode<TPart>(set, atRest, isCounted, onServerOnly) where TPart : Component
{
    [Field(Alias = "value")] public InputDataPort<bool> Enabled { get; set; } = new();

    protected sealed override bool GetValue(IAbilityInstance abilityInstance) => abilityInstance.GetData(Enabled);
}

/// <summary>Protects the player from knockback until each lock has been removed.</summary>
public abstract partial class KnockBackLockNode(bool isLocked) : HoldingPartNode<MovementController>(Set, atRest: false, isCounted: true, onServerOnly: true)
{
    protected sealed override bool GetValue(IAbilityInstance abilityInstance) => isLocked;

    private static void Set(MovementController movement, bool isLocked)
    {
        if (isLocked)
            movement.AddKnockBackLock();
        else
            movement.RemoveKnockBackLock();
    }
}

public sealed partial class LockKnockBackNode() : KnockBackLockNode(isLocked: true);
public sealed partial class UnlockKnockBackNode() : KnockBackLockNode(isLocked: false);

/// <summary>Makes the player slide on all ground, or only on ice again.</summary>
public sealed partial class ForceEnableInertiaNode() : SwitchNode<InertiaController>(static (inertia, value) => inertia.ForceEnableInertia(value));

/// <summary>Keeps the player from sliding on ice. Has to be taken back as often as it was done.</summary>
public sealed partial class SetAffectedByInertiaNode() : SwitchNode<InertiaController>(static (inertia, value) => inertia.SetAffectedByInertia(value), atRest: true, isCounted: true);

/// <summary>Lets the player move in water as fast as on land.</summary>
public sealed partial class IgnoreLakeChangeSpeedNode() : SwitchNode<MovementController>(static (movement, value) => movement.IgnoreLakeSpeedChange(value));

/// <summary>Allows weapons and skills in water, or forbids them again.</summary>
public sealed partial class IgnoreWaterLockNode() : SwitchNode<GameInventoryController>(static (inventory, value) =>
{
    if (value)
        inventory.AddLockOriginImmunityToAllSkills(LockOrigin.Water);
    else
        inventory.RemoveLockOriginImmunityFromAllSkills(LockOrigin.Water);
});

/// <summary>On the server, forces the player to keep moving, or allows standing still again.</summary>
public sealed partial class SetPreventStandStillNode() : SwitchNode<MovementController>(static (movement, value) => movement.SetCannotStandStill(value), onServerOnly: true);

/// <summary>Sets whether later locks affect the player's skills.</summary>
public sealed partial class SetCanLockInventoryNode() : SwitchNode<GameInventoryController>(static (inventory, value) => inventory.SetCanLockInventory(value), atRest: true);

/// <summary>Lets others pass through the player, or makes the player solid again.</summary>
public sealed partial class SetTriggerNode() : SwitchNode<Collider>(static (collider, value) => collider.IsTrigger = value)
{
    /// <summary>A player who is knocked down or dead stays passable.</summary>
    protected override bool MayRest(AbilitySystem abilitySystem) => !(abilitySystem.HealthController is var health && health.Exists() && health.IsDead());
}

/// <summary>On the server, makes the player visible to all. That has to be ended as often as it was started.</summary>
public partial class ForceVisibilityNode() : SwitchNode<VisibilityController>(static (visibility, value) => visibility.ForceVisibility(value), isCounted: true, onServerOnly: true);

/// <inheritdoc cref="ForceVisibilityNode"/>
public sealed partial class VisibilityNode : ForceVisibilityNode;

/// <summary>Makes the player invincible. The invincibility has to be ended as often as it was started.</summary>
public sealed partial class InvincibilityNode() : SwitchNode<HealthController>(static (health, value) => health.SetInvincible(value), isCounted: true);
