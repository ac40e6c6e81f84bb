using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>One hears it when the bat has bitten.</summary>
[Voice("bat")]
public sealed class BatSoundController : CharacterSoundController
{
    public override void StopSpecial(SpecialProperties properties)
    {
        base.StopSpecial(properties);
        if (properties.Name == "LowFlight_Bite")
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
