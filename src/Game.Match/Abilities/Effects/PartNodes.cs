using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Visibility;

namespace Game.Match.Abilities;

/// <summary>Lets a part of the player do something; who lacks the part is left alone.</summary>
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

/// <summary>Lets the player notice at once what he stands on.</summary>
public sealed partial class ForceUpdateBiomeControllerNode() : PartNode<BiomeController>(static biome => biome.ForceUpdate());

/// <summary>Takes something from a part of the player, or gives it back.</summary>
/// <param name="set">Does it.</param>
/// <param name="atRest">How it is without abilities.</param>
/// <param name="isCounted">As often as it was taken, it has to be given back.</param>
/// <param name="onServerOnly">The server tells the others.</param>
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

    /// <summary>Nobody else needs the part to stay as it is.</summary>
    protected virtual bool MayRest(AbilitySystem abilitySystem) => true;
}

/// <summary>Switches something of a part of the player on or off.</summary>
public abstract partial class SwitchNode<TPart>(Action<TPart, bool> set, bool atRest = false, bool isCounted = false, bool onServerOnly = false)
    : HoldingPartNode<TPart>(set, atRest, isCounted, onServerOnly) where TPart : Component
{
    [Field(Alias = "value")] public InputDataPort<bool> Enabled { get; set; } = new();

    protected sealed override bool GetValue(IAbilityInstance abilityInstance) => abilityInstance.GetData(Enabled);
}

/// <summary>Shields the player from being pushed, until as many steps have ended that.</summary>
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

/// <summary>Lets the player slide everywhere, or only on ice again.</summary>
public sealed partial class ForceEnableInertiaNode() : SwitchNode<InertiaController>(static (inertia, value) => inertia.ForceEnableInertia(value));

/// <summary>Decides whether the player slides on ice.</summary>
public sealed partial class SetAffectedByInertiaNode() : SwitchNode<InertiaController>(static (inertia, value) => inertia.SetAffectedByInertia(value), atRest: true);

/// <summary>Lets the player be as fast in water as on land.</summary>
public sealed partial class IgnoreLakeChangeSpeedNode() : SwitchNode<MovementController>(static (movement, value) => movement.IgnoreLakeSpeedChange(value));

/// <summary>Lets the player use weapons and skills also in water, or no longer.</summary>
public sealed partial class IgnoreWaterLockNode() : SwitchNode<GameInventoryController>(static (inventory, value) =>
{
    if (value)
        inventory.AddLockOriginImmunityToAllSkills(LockOrigin.Water);
    else
        inventory.RemoveLockOriginImmunityFromAllSkills(LockOrigin.Water);
});

/// <summary>On the server, keeps the player moving, or lets him rest again.</summary>
public sealed partial class SetPreventStandStillNode() : SwitchNode<MovementController>(static (movement, value) => movement.SetCannotStandStill(value), onServerOnly: true);

/// <summary>Decides whether later locks reach the player's skills.</summary>
public sealed partial class SetCanLockInventoryNode() : SwitchNode<GameInventoryController>(static (inventory, value) => inventory.SetCanLockInventory(value), atRest: true);

/// <summary>Lets others pass through the player, or stops them again.</summary>
public sealed partial class SetTriggerNode() : SwitchNode<Collider>(static (collider, value) => collider.IsTrigger = value)
{
    /// <summary>Whoever lies on the ground stops nobody.</summary>
    protected override bool MayRest(AbilitySystem abilitySystem) => !(abilitySystem.HealthController is var health && health.Exists() && health.IsDead());
}

/// <summary>On the server, lets everybody see the player, or ends that.</summary>
public partial class ForceVisibilityNode() : SwitchNode<VisibilityController>(static (visibility, value) => visibility.ForceVisibility(value), onServerOnly: true);

/// <inheritdoc cref="ForceVisibilityNode"/>
public sealed partial class VisibilityNode : ForceVisibilityNode;

/// <summary>Makes the player invincible; as often as that happens, it has to end.</summary>
public sealed partial class InvincibilityNode() : SwitchNode<HealthController>(static (health, value) => health.SetInvincible(value), isCounted: true);
