using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>One hears the octopus spit, and then where it lands.</summary>
[Voice("octopus")]
public sealed class OctopusSoundController : CharacterSoundController
{
    public override void StartSpecial(SpecialProperties properties)
    {
        base.StartSpecial(properties);
        StartRoutine(Splash(properties.TravelTime));
    }

    private IEnumerator<Wait> Splash(float seconds)
    {
        yield return Wait.Seconds(seconds);
        PlayCharacterSound(SoundType.CharacterHitActiveSkill);
    }
}
