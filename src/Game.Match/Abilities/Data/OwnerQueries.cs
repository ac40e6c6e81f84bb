using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

// Values that a graph reads from the player who owns the ability.

public sealed partial class PlayerNetIdNode() : QueryNode<int>(static run => (int)run.AbilitySystemObject.NetId);
public sealed partial class TransformPositionNode() : QueryNode<Vector3>(static run => run.AbilitySystemObject.Transform.Position);
public sealed partial class IsSwimmingNode() : QueryNode<bool>(static run => run.AbilitySystemObject.MovementController is { IsSwimming: true });
public sealed partial class IsInsideBuildingNode() : QueryNode<bool>(static run => run.AbilitySystemObject.IsInsideBuilding);

/// <summary>Cause of the last change to the player's health.</summary>
public sealed partial class GetCurrentChangeHealthOriginNode() : QueryNode<int>(
    static run => run.AbilitySystemObject.HealthController is var health && health.Exists() ? (int)health.LastChangeHealthOrigin : 0);

public sealed partial class CurrentSecondaryHealthNode() : QueryNode<int>(
    static run => run.AbilitySystemObject.GetComponent<SecondaryHealthController>() is { } health ? health.CurrentSecondaryHealth : 0);

/// <summary>The transform of the animal's model, which smoothly follows the player's. None without a model, as on a dedicated server.</summary>
public sealed partial class CharacterAnimatorTransformNode() : QueryNode<Transform>(
    static run => run.AbilitySystemObject.SceneObject.GetComponentInChildren<CharacterRenderer>() is { } animal ? animal.CharacterModel : null);

/// <summary>Tells whether the player has unlocked the instinct of their animal.</summary>
public sealed partial class HasPrimalNode : ComputedDataNode<bool>
{
    [Field] public bool Negate { get; set; }

    protected override bool Compute(IAbilityInstance abilityInstance) =>
        PrimalInstinct.IsAwake(abilityInstance.AbilitySystemObject.SceneObject) != Negate;
}

/// <summary>Tells whether the player is knocked down or dead.</summary>
public sealed partial class IsDeadNode : ComputedDataNode<bool>
{
    /// <summary>True only if the player is dead, not if they are knocked down.</summary>
    [Field] public bool ReallyDead { get; set; }

    protected override bool Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.AbilitySystemObject.HealthController is var health && health.Exists() && (ReallyDead ? health.IsReallyDead() : health.IsDead());
}

/// <summary>The biome on which the player stands.</summary>
public sealed partial class CurrentBiomeTypeNode : ComputedDataNode<BiomeType>
{
    [Dependency] private partial GameCore Core { get; }

    protected override BiomeType Compute(IAbilityInstance abilityInstance) =>
        Core.BiomeManager.GetBiome(abilityInstance.AbilitySystemObject.Transform.Position).Type;
}

/// <summary>Direction in which the player looks.</summary>
public partial class TransformDirectionNode : ComputedDataNode<Vector3>
{
    [Field] public InputDataPort<float> Range { get; set; } = new(1);

    protected sealed override Vector3 Compute(IAbilityInstance abilityInstance) => DirectionOf(abilityInstance.AbilitySystemObject) * abilityInstance.GetData(Range);

    protected virtual Vector3 DirectionOf(AbilitySystem abilitySystem) => abilitySystem.Transform.Forward;
}

/// <summary>Direction in which the player aims, or looks while not aiming.</summary>
public sealed partial class TransformDirectionConsideringAimNode : TransformDirectionNode
{
    protected override Vector3 DirectionOf(AbilitySystem abilitySystem) =>
        abilitySystem.MovementController is var movement && movement.Exists() ? movement.AimDirection : base.DirectionOf(abilitySystem);
}

/// <summary>Adds the range bonus of the player's weapons to a range.</summary>
public sealed partial class ApplyRangeModifier : ComputedDataNode<float>
{
    [Field(Alias = "entry")] public InputDataPort<float> EntryValue { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance) => abilityInstance.GetData(EntryValue)
        + (abilityInstance.AbilitySystemObject.InventoryController is var inventory && inventory.Exists() ? inventory.RangeWeaponModifier : 0);
}

/// <summary>On the server, damage with all of the player's bonuses applied; 0 on clients.</summary>
public sealed partial class AmplifyDamageNode : ComputedDataNode<int>
{
    [Field] public InputDataPort<short> Damage { get; set; } = new();

    /// <summary>True if a bonus has made the hit critical.</summary>
    [Field] public OutputDataPort<bool> WasCritical { get; set; } = OutputDataPort<bool>.Unwired;

    protected override int Compute(IAbilityInstance abilityInstance)
    {
        var hit = abilityInstance.CreateHit(abilityInstance.GetData(Damage), isCritical: false);
        var damage = abilityInstance.AbilitySystemObject.HealthController!.AmplifyDamage(ref hit, out _);
        abilityInstance.SetData(WasCritical, hit.IsCritical);
        return damage;
    }
}

/// <summary>The object that a special shows for the player's skin.</summary>
public sealed partial class DynamicSkinObjectDataNode : ComputedDataNode<SceneObject>
{
    [Field(Alias = "skin")] private string _dynamicSkinObjectReference = "";

    protected override SceneObject? Compute(IAbilityInstance abilityInstance) => DynamicSkinAssetGroupManager.Instance.GetAssetDataById(
        _dynamicSkinObjectReference, abilityInstance.AbilitySystemObject.Controller is { Profile: { } profile } ? profile.SkinId : 0);
}

/// <summary>Duration of a flight, in seconds. An obstacle on the way shortens it.</summary>
public sealed partial class CalculateDurationBasedOnDistance : DataNode<float>
{
    private float _finalDuration;

    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>Duration of the full distance, in seconds.</summary>
    [Field] public InputDataPort<float> Duration { get; set; } = new(1);

    [Field(Alias = "range")] public InputDataPort<float> RangeData { get; set; } = new(1);

    [Field(Alias = "layer")] public InputDataPort<LayerMask> CollisionLayer { get; set; } = new();

    [Field(Alias = "triggers")] public TriggerQuery QueryTriggerInteraction { get; set; }

    public override float Value
    {
        get => _finalDuration;
        set { }
    }

    public override void Initialize(IAbilityInstance abilityInstance)
    {
        var origin = abilityInstance.AbilitySystemObject.Transform.Position;
        var direction = abilityInstance.GetAimedDirection().ToDirection();
        var range = abilityInstance.GetData(RangeData);
        var mask = abilityInstance.GetData(CollisionLayer).Bits;
        _finalDuration = abilityInstance.GetData(Duration);
        if (range > 0 && direction != Vector3.Zero && Physics.Raycast(origin, direction, out var hit, range, mask, QueryTriggerInteraction))
            _finalDuration *= hit.Distance / range;
    }
}
