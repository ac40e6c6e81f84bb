/*
 * Turns the ladybug's take-offs and landings into sounds, with a flag as the only state.
 * StartSpecial sets the flag on take-off and clears it on landing, and StopSpecial clears it when
 * the flight is cut short. The movement callbacks reach the audio system only while the flag is
 * set.
 */
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays a hum while the ladybug flies, louder while it moves.</summary>
[Voice("ladybug")]
public sealed partial class LadybugSoundController : CharacterSoundController
{
    [Dependency] private partial AudioSystem Audio { get; }

    private const string Movement = "ladybug_active_movement_rtpc";

    private bool _isFlying;

    public override void StartSpecial(SpecialProperties properties)
    {
        var isLanding = properties.Name == "LadyBugGroundMode";
        // A landing counts only after a take-off, so a repeated landing plays nothing, not even
        // the primal sound below.
        if (isLanding && !_isFlying)
            return;

        if (properties.IsPrimal)
            PlayCharacterSound(SoundType.SkillPrimalStart);

        if (isLanding)
        {
            _isFlying = false;
            PlayCharacterSound(SoundType.CharacterActiveSkill3);
            PlayCharacterSound(SoundType.CharacterActiveSkillRelease);
            PlayCharacterSound(SoundType.CharacterStopActiveSkill);
        }
        else if (properties.Name == "LadyBugFlightMode")
        {
            _isFlying = true;
            PlayCharacterSound(SoundType.CharacterActiveSkill2);
            PlayCharacterSound(SoundType.CharacterActiveSkill1);
            PlayCharacterSound(SoundType.CharacterStartActiveSkill);
        }
    }

    /// <summary>Called when the ladybug was knocked out of the air.</summary>
    public override void StopSpecial(SpecialProperties properties)
    {
        _isFlying = false;
        PlayCharacterSound(SoundType.CharacterActiveSkillRelease);
    }

    public override void OnStartMoving() => SetMovement(1);

    public override void OnStopMoving() => SetMovement(0);

    private void SetMovement(float value)
    {
        // Steps on the ground leave the parameter as it is, since the hum belongs to flight.
        if (_isFlying)
            Audio.SetParameter(Movement, value, SceneObject);
    }
}
