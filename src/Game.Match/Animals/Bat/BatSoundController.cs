using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the bat's wings during a fast flight, and of its bite.</summary>
[Voice("bat")]
public sealed class BatSoundController : CharacterSoundController
{
    public override void HandleAnimationEvent(string animationEvent)
    {
        base.HandleAnimationEvent(animationEvent);
        if (animationEvent == "WingSwing")
            PlayCharacterSound(SoundType.CharacterHitPassiveSkill);
    }

    public override void StopSpecial(SpecialProperties properties)
    {
        base.StopSpecial(properties);
        if (properties.Name == "LowFlight_Bite")
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
