using System.Runtime.InteropServices;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>Shows an effect on the player.</summary>
public partial class VFXStartEffectNode : SingleExecutionAbilityNode
{
    [Field(Alias = "effect")] public EffectType EffectType { get; set; }

    /// <summary>Duration in seconds; 0 for the effect's own.</summary>
    [Field] public float Duration { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Show(abilitySystem.SceneObject);

    protected void Show(SceneObject on, params object[] parameters)
    {
        foreach (var shown in on.Each<IEffect>())
            shown.StartEffect(EffectType, Duration, parameters);
    }
}

/// <summary>Shows the landing of a dive from high above, which depends on the ground.</summary>
public sealed partial class BombDiveLandingVFXNode : VFXStartEffectNode
{
    [Field(Alias = "biome")] public InputDataPort<BiomeType> BiomeTypeInput { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        Show(abilitySystem.SceneObject, abilityInstance.GetData(BiomeTypeInput));
}

/// <summary>Shows an effect on all colliders of a list.</summary>
public sealed partial class VFXStartEffectOnTargetNode : VFXStartEffectNode
{
    [Field] public InputDataPort<List<Collider>> Targets { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        foreach (var target in CollectionsMarshal.AsSpan(abilityInstance.GetData(Targets)))
        {
            if (target.Exists())
                Show(target.SceneObject);
        }
    }
}

/// <summary>On the server, starts or ends an effect for all clients.</summary>
public abstract partial class NotifyEffectNode(bool shouldStop) : SingleExecutionAbilityNode, IHoldingStep
{
    HeldThing IHoldingStep.Held => new(typeof(NotifyEffectNode), (int)EffectType);

    [Field(Alias = "effect")] public EffectType EffectType { get; set; }

    /// <summary>Duration in seconds; 0 for the effect's own.</summary>
    [Field] public InputDataPort<float> Duration { get; set; } = new();

    /// <summary>Whether the effect lasts until another node ends it. Clients that receive the player later then show it, too.</summary>
    [Field] public bool Lasts { get; set; }

    public sealed override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        Notify(abilitySystem, abilityInstance, shouldStop);
        abilityInstance.Hold(this, isTaken: !shouldStop);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Notify(abilitySystem, abilityInstance, shouldStop: true);

    protected virtual PlayerController? FindPlayer(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilitySystem.Controller;

    private void Notify(AbilitySystem abilitySystem, IAbilityInstance abilityInstance, bool shouldStop)
    {
        var player = FindPlayer(abilitySystem, abilityInstance);
        if (abilitySystem.IsServer && player.Exists())
            player.NotifyEffect(EffectType, abilityInstance.GetData(Duration), shouldStop, Lasts);
    }
}

public sealed partial class StartVFXServerNode() : NotifyEffectNode(shouldStop: false);
public sealed partial class StopVFXServerNode() : NotifyEffectNode(shouldStop: true);

/// <summary>On the server, starts or ends an effect on another player, for all clients.</summary>
public abstract partial class NotifyEffectOnTargetNode(bool shouldStop) : NotifyEffectNode(shouldStop)
{
    [Field] public InputDataPort<SceneObject> Target { get; set; } = new();

    protected sealed override PlayerController? FindPlayer(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(Target) is var target && target.Exists() ? target.GetComponent<PlayerController>() : null;
}

public sealed partial class StartVFXOnTargetServerNode() : NotifyEffectOnTargetNode(shouldStop: false);
public sealed partial class StopVFXOnTargetServerNode() : NotifyEffectOnTargetNode(shouldStop: true);
