using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the frog's tongue when it shoots out and when it hits.</summary>
[Voice("frog")]
public sealed class FrogSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Name != LittleKissController.SkillName)
            return;

        switch ((FrogSpecialState)properties.Detail)
        {
            case FrogSpecialState.Start:
                base.StartSpecial(properties);
                break;
            case FrogSpecialState.TongueHit:
                PlayCharacterSound(SoundType.CharacterHitActiveSkill);
                PlayCharacterSound(SoundType.CharacterActiveSkillRelease);
                break;
        }
    }
}
