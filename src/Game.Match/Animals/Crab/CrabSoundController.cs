using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The crab's claw is heard as it leaves and as it turns.</summary>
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
