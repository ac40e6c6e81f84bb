using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the crocodile's lunge and of its jaws.</summary>
[Voice("crocodile")]
public sealed class CrocodileSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Detail == 0)
            base.StartSpecial(properties);
        else
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
