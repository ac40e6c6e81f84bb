using Game.Match.Effects;

namespace Game.Match.Abilities;

/// <summary>Shows an effect on the player.</summary>
public sealed partial class VFXStartEffectNode : SingleExecutionAbilityNode
{
    [Field(Alias = "effect")] public EffectType EffectType { get; set; }

    /// <summary>In seconds; 0 for as long as the effect takes.</summary>
    [Field] public float Duration { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        foreach (var shown in abilitySystem.GetComponents<IEffect>())
            shown.StartEffect(EffectType, Duration);
    }
}
