/*
 * Chooses the zebra's sound for movement animation events and for the end of its passive skill,
 * using a flag that the Fury effect callbacks switch.
 */
using Game.Match.Effects;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the zebra, whose hooves clatter while it gallops.</summary>
[Voice("zebra")]
public sealed class ZebraSoundController : CharacterSoundController, IEffect
{
    private bool _isGalloping;

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects) => _isGalloping |= effect == EffectType.Fury;

    /// <summary>
    /// Other effects leave the flag as it is. Starts are not counted, so one Fury stop ends
    /// galloping even after two starts.
    /// </summary>
    public void StopEffect(EffectType effect, params object[] objects) => _isGalloping &= effect != EffectType.Fury;

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    /// <summary>The jump's announcement and landing make no sound. Only the jump itself does.</summary>
    public override void OnStartPassiveSkillEffect(SpecialProperties properties)
    {
    }

    public override void OnStopPassiveSkillEffect(SpecialProperties properties)
    {
        if (properties.Range > 0)
            PlayCharacterSound(SoundType.CharacterHitPassiveSkill);
    }

    public override void HandleAnimationEvent(string animationEvent)
    {
        // The flag is read at each movement event, so a change is heard from the next one on.
        if (IsMovementAnimation(animationEvent))
            PlayCharacterSound(_isGalloping ? SoundType.CharacterStartPassiveSkill : SoundType.CharacterFootstep);
        else
            base.HandleAnimationEvent(animationEvent);
    }
}
