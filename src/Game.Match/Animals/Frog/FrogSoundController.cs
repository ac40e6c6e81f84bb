using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The frog's tongue is heard as it leaves and as it sticks.</summary>
[Voice("frog")]
public sealed class FrogSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Name != LittleKissController.SkillName)
            return;

        switch ((FrogSpecialState)properties.Damage)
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
