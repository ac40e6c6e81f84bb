using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the crab's claw when it shoots out and when it returns.</summary>
[Voice("crab")]
public sealed class CrabSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Damage == 0)
            base.StartSpecial(properties);
        else if (properties.Damage == 1)
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
