/*
 * Keeps the posture named by the latest passive skill event and applies it whenever a character
 * sound is looked up. CharacterSoundEvent asks the base class for the posture's variant first and
 * falls back to the plain type if that variant is not valid. InMood only translates one sound type
 * into another and plays nothing itself.
 */
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the peacock, which differ with its posture.</summary>
[Voice("peacock")]
public sealed class PeacockSoundController : CharacterSoundController
{
    private PeacockPosture _posture;

    /// <summary>
    /// A name that is not a posture resets the field to Neutral, which turns the variants off.
    /// </summary>
    public override void OnStartPassiveSkillEffect(SpecialProperties properties) =>
        _posture = Enum.TryParse<PeacockPosture>(properties.Name, out var posture) ? posture : PeacockPosture.Neutral;

    /// <summary>Returns the sound for the current posture, or the usual sound if the posture has none.</summary>
    protected override SoundEvent CharacterSoundEvent(SoundType type) =>
        _posture != PeacockPosture.Neutral && base.CharacterSoundEvent(InMood(type)) is { IsValid: true } ofMood ? ofMood : base.CharacterSoundEvent(type);

    /// <summary>
    /// Call this only with a posture other than Neutral, as CharacterSoundEvent does, because
    /// whatever is not Graceful is treated as Shameful here. A footstep becomes Alternative1 when
    /// graceful and Alternative2 when shameful.
    /// </summary>
    private SoundType InMood(SoundType type)
    {
        // Box, trap and shield share one pair of variants. A type that is not listed maps to
        // itself, so its lookup gives the usual sound.
        var (graceful, shameful) = type switch
        {
            SoundType.CharacterFootstep => (SoundType.CharacterVOFootstepAlternative1, SoundType.CharacterVOFootstepAlternative2),
            SoundType.CharacterVOHitLight => (SoundType.CharacterVOHitLightAlternative1, SoundType.CharacterVOHitLightAlternative2),
            SoundType.CharacterVOHitMedium => (SoundType.CharacterVOHitMediumAlternative1, SoundType.CharacterVOHitMediumAlternative2),
            SoundType.CharacterVOHitHard => (SoundType.CharacterVOHitHardAlternative1, SoundType.CharacterVOHitHardAlternative2),
            SoundType.CharacterVOKill => (SoundType.CharacterVOKillAlternative1, SoundType.CharacterVOKillAlternative2),
            SoundType.CharacterVOPickItem => (SoundType.CharacterVOPickItemAlternative1, SoundType.CharacterVOPickItemAlternative2),
            SoundType.CharacterVOPickUnique => (SoundType.CharacterVOPickUniqueAlternative1, SoundType.CharacterVOPickUniqueAlternative2),
            SoundType.CharacterVOUseBox or SoundType.CharacterVOUseTrap or SoundType.CharacterVOUseShield => (SoundType.CharacterVOUseItemAlternative1, SoundType.CharacterVOUseItemAlternative2),
            _ => (type, type),
        };
        return _posture == PeacockPosture.Graceful ? graceful : shameful;
    }
}
