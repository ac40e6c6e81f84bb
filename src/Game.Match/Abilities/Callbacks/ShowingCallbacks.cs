using Game.Match.Effects;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>On the server, starts or ends an effect on the target for all clients.</summary>
public sealed partial class VFXCallbackEffectServerNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "effect")] public EffectType EffectType { get; set; }

    /// <summary>Duration in seconds.</summary>
    [Field] public float Duration { get; set; }

    [Field] public bool Stop { get; set; }

    /// <inheritdoc cref="NotifyEffectNode.Lasts"/>
    [Field] public bool Lasts { get; set; }

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsServer && target.PlayerController.Exists())
            target.PlayerController.NotifyEffect(EffectType, Duration, Stop, Lasts);
    }
}

/// <summary>On clients, plays a sound of the player's animal on the target.</summary>
public sealed partial class PlaySoundOnTargetCallbackNode : DamageDealtCallbackNode
{
    [Field(Alias = "sound")] public SoundType SoundType { get; set; }

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsClient && target.SceneObject.Exists())
            origin.AbilitySystemObject.GetSoundEvent(SoundType).Play(target.SceneObject);
    }
}
