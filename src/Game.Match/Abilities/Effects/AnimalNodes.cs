using System.Numerics;
using Game.Match.Effects;
using Game.Match.Players;

namespace Game.Match.Abilities;

/// <summary>On clients, changes the look of the player's animal.</summary>
public abstract partial class AnimalNode : SingleExecutionAbilityNode
{
    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var animal = Find(abilitySystem);
        if (animal.Exists())
            Change(animal, abilityInstance);
    }

    /// <summary>The renderer of the player's animal; none on a dedicated server.</summary>
    internal static PlayerRenderer? Find(AbilitySystem abilitySystem) =>
        abilitySystem.IsClient ? abilitySystem.GetComponentInChildren<PlayerRenderer>(includeInactive: true) : null;

    protected abstract void Change(PlayerRenderer animal, IAbilityInstance abilityInstance);
}

/// <summary>Switches a visual property of the animal on or off.</summary>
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

/// <summary>Shows or hides the animal, without a transition.</summary>
public sealed partial class ToggleRendererActivationNode() : AnimalSwitchNode(atRest: true)
{
    [Field] public bool IsActive { get; set; }

    private protected override bool Value => IsActive;

    private protected override void Switch(PlayerRenderer animal, bool value) => animal.ForceHidePlayerRenderer(!value);
}

/// <summary>Switches the animal's outline behind obstacles on or off.</summary>
public sealed partial class SetXRayNode() : AnimalSwitchNode(atRest: false)
{
    [Field] public bool IsActive { get; set; }

    private protected override bool Value => IsActive;

    private protected override void Switch(PlayerRenderer animal, bool value) => animal.SetXRay(value);
}

/// <summary>Shows or hides the name and health bar above the animal.</summary>
public sealed partial class SetLifeUIVisibilityNode() : AnimalSwitchNode(atRest: true)
{
    [Field] public bool IsVisible { get; set; }

    private protected override bool Value => IsVisible;

    private protected override void Switch(PlayerRenderer animal, bool value) => animal.Label.SetPlayerUIVisible(value);
}

/// <summary>Moves the animal's model back to its player.</summary>
public sealed partial class ResetRendererPositionNode : AnimalNode
{
    protected override void Change(PlayerRenderer animal, IAbilityInstance abilityInstance) => animal.Offset = Vector3.Zero;
}

/// <summary>Starts or stops an effect on the animal.</summary>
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

/// <summary>Starts an effect at a position on the animal.</summary>
public sealed partial class PlayPlayerRendererParticleNode : PlayerRendererParticleNode
{
    /// <summary>Duration in seconds.</summary>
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

/// <summary>
/// Moves the animal's model smoothly away from its player, for example up into the air, or back. A dedicated server skips the wait.
/// </summary>
public sealed partial class TweenMoveRendererNode : AbilityNodeBase, IHoldingStep
{
    private int _waitTicks;

    HeldThing IHoldingStep.Held => new(typeof(TweenMoveRendererNode));

    /// <summary>Whether to move back to the player.</summary>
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
