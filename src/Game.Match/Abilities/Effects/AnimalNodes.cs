using System.Numerics;
using Game.Match.Effects;
using Game.Match.Players;

namespace Game.Match.Abilities;

/// <summary>Where there are players, changes how this one's animal looks.</summary>
public abstract partial class AnimalNode : SingleExecutionAbilityNode
{
    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var animal = Find(abilitySystem);
        if (animal.Exists())
            Change(animal, abilityInstance);
    }

    /// <summary>None on a dedicated server.</summary>
    internal static PlayerRenderer? Find(AbilitySystem abilitySystem) =>
        abilitySystem.IsClient ? abilitySystem.GetComponentInChildren<PlayerRenderer>(includeInactive: true) : null;

    protected abstract void Change(PlayerRenderer animal, IAbilityInstance abilityInstance);
}

/// <summary>Switches something of the animal's looks on or off.</summary>
public abstract partial class AnimalSwitchNode(bool atRest) : AnimalNode, IHoldingStep
{
    HeldThing IHoldingStep.Held => new(GetType());

    private protected abstract bool Value { get; }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (Find(abilitySystem) is var animal && animal.Exists())
            Switch(animal, atRest);
    }

    protected sealed override void Change(PlayerRenderer animal, IAbilityInstance abilityInstance)
    {
        Switch(animal, Value);
        abilityInstance.Hold(this, isTaken: Value != atRest);
    }

    private protected abstract void Switch(PlayerRenderer animal, bool value);
}

/// <summary>Shows the animal, or hides it at once.</summary>
public sealed partial class ToggleRendererActivationNode() : AnimalSwitchNode(atRest: true)
{
    [Field] public bool IsActive { get; set; }

    private protected override bool Value => IsActive;

    private protected override void Switch(PlayerRenderer animal, bool value) => animal.ForceHidePlayerRenderer(!value);
}

/// <summary>Shows the animal's outline through what stands before it, or no longer.</summary>
public sealed partial class SetXRayNode() : AnimalSwitchNode(atRest: false)
{
    [Field] public bool IsActive { get; set; }

    private protected override bool Value => IsActive;

    private protected override void Switch(PlayerRenderer animal, bool value) => animal.SetXRay(value);
}

/// <summary>Shows or hides what is written above the animal.</summary>
public sealed partial class SetLifeUIVisibilityNode() : AnimalSwitchNode(atRest: true)
{
    [Field] public bool IsVisible { get; set; }

    private protected override bool Value => IsVisible;

    private protected override void Switch(PlayerRenderer animal, bool value) => animal.Label.SetPlayerUIVisible(value);
}

/// <summary>Puts the animal back to where its player is.</summary>
public sealed partial class ResetRendererPositionNode : AnimalNode
{
    protected override void Change(PlayerRenderer animal, IAbilityInstance abilityInstance) => animal.Offset = Vector3.Zero;
}

/// <summary>Shows an effect on the animal, or ends it.</summary>
public abstract partial class PlayerRendererParticleNode : AnimalNode, IHoldingStep
{
    HeldThing IHoldingStep.Held => new(typeof(PlayerRendererParticleNode), (int)EffectType);

    [Field(Alias = "effect")] public EffectType EffectType { get; set; }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (Find(abilitySystem) is var animal && animal.Exists())
            animal.Status.StopEffect(EffectType);
    }
}

/// <summary>Shows an effect on the animal, at a place.</summary>
public sealed partial class PlayPlayerRendererParticleNode : PlayerRendererParticleNode
{
    /// <summary>In seconds.</summary>
    [Field] public float Duration { get; set; }

    [Field] public InputDataPort<Vector3> Position { get; set; } = new();

    protected override void Change(PlayerRenderer animal, IAbilityInstance abilityInstance)
    {
        animal.Status.StartEffect(EffectType, Duration, abilityInstance.GetData(Position), abilityInstance.AbilitySystemObject.Transform.Rotation);
        abilityInstance.Hold(this, isTaken: true);
    }
}

public sealed partial class StopPlayerRendererParticleNode : PlayerRendererParticleNode
{
    protected override void Change(PlayerRenderer animal, IAbilityInstance abilityInstance)
    {
        animal.Status.StopEffect(EffectType);
        abilityInstance.Hold(this, isTaken: false);
    }
}

/// <summary>Lets the animal glide away from its player, up into the air for instance, or back. A dedicated server does not wait for that.</summary>
public sealed partial class TweenMoveRendererNode : AbilityNodeBase, IHoldingStep
{
    private int _waitTicks;

    HeldThing IHoldingStep.Held => new(typeof(TweenMoveRendererNode));

    /// <summary>Glide back to the player.</summary>
    [Field] public bool ResetPosition { get; set; }

    [Field] public Ease Ease { get; set; } = Ease.Linear;

    [Field(Alias = "seconds")] public InputDataPort<float> SecondsData { get; set; } = new();

    [Field(Alias = "direction")] public InputDataPort<Vector3> DirectionData { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _waitTicks = 0;
        var animal = AnimalNode.Find(abilitySystem);
        if (!animal.Exists())
            return;

        var seconds = abilityInstance.GetData(SecondsData);
        _waitTicks = GraphTime.ToTicks(seconds);
        animal.TweenOffset(ResetPosition ? Vector3.Zero : animal.Offset + abilityInstance.GetData(DirectionData), seconds).Ease(Ease);
        abilityInstance.Hold(this, isTaken: !ResetPosition);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var animal = AnimalNode.Find(abilitySystem);
        if (!animal.Exists())
            return;

        Tween.Kill(animal);
        animal.Offset = Vector3.Zero;
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance) => _waitTicks--;

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _waitTicks < 1;
}
