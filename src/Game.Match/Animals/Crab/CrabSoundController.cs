using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the crab's claw when it shoots out and when it returns.</summary>
[Voice("crab")]
public sealed class CrabSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Detail == 0)
            base.StartSpecial(properties);
        else if (properties.Detail == 1)
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
