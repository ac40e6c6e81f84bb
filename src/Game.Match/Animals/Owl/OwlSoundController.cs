using Game.Match.Effects;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>One hears when the owl is ready for a hit that counts.</summary>
[Voice("owl")]
public sealed class OwlSoundController : CharacterSoundController, IEffect
{
    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.OwlPassive)
            PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
    }

    public void StopEffect(EffectType effect, params object[] objects)
    {
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }
}
