using Game.Match.Health;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>A proud peacock takes a blow as an insult, an ashamed one as what it deserves.</summary>
[Voice("peacock")]
public sealed class PeacockSoundController : CharacterSoundController
{
    private PeacockPosture _posture;

    public override void OnStartPassiveSkillEffect(SpecialProperties properties) =>
        _posture = Enum.TryParse<PeacockPosture>(properties.Name, out var posture) ? posture : PeacockPosture.Neutral;

    public override void OnReceiveHit(HitData hit)
    {
        if (_posture == PeacockPosture.Neutral)
            base.OnReceiveHit(hit);
        else
            PlayCharacterSound(_posture == PeacockPosture.Graceful ? SoundType.CharacterVOHitLightAlternative1 : SoundType.CharacterVOHitLightAlternative2);
    }
}
