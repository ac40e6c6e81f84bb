using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The crocodile growls as it lunges and claps its jaws shut in the end.</summary>
[Voice("crocodile")]
public sealed class CrocodileSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Damage == 0)
            base.StartSpecial(properties);
        else
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
