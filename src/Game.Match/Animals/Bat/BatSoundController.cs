using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>One hears the bat beat its wings when it flies fast, and when it has bitten.</summary>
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
