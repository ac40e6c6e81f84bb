using Game.Match.Effects;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the owl, with one for the moment when its next hit will be critical.</summary>
[Voice("owl")]
public sealed class OwlSoundController : CharacterSoundController, IEffect
{
    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.OwlPassive && IsHeard)
            PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
    }

    public void StopEffect(EffectType effect, params object[] objects)
    {
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }
}
