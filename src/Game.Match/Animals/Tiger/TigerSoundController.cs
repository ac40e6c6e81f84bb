/*
 * Chooses sounds from the boost's speed and the claw attack's result, remembering the last speed
 * so that only a rise is heard.
 */
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the tiger: one each time its boost becomes stronger, and one when its claws hit.</summary>
[Voice("tiger")]
public sealed class TigerSoundController : CharacterSoundController
{
    private bool _isRunning;
    private float _currentSpeed = 1;

    public override void StartSpecial(SpecialProperties properties)
    {
        if (!_isRunning)
            PlayCharacterSound(SoundType.CharacterVOSpecial);
        // Duration holds the speed as a multiple of the usual one. For 1, 1.3, 1.2 and 1.4 in
        // turn, the sound plays at 1.3 and 1.4.
        if (properties.Duration > _currentSpeed)
            PlayCharacterSound(SoundType.CharacterStartActiveSkill);

        (_isRunning, _currentSpeed) = (true, properties.Duration);
    }

    public override void StopSpecial(SpecialProperties properties) => (_isRunning, _currentSpeed) = (false, 1);

    public override void OnStopPassiveSkillEffect(SpecialProperties properties)
    {
        if (properties is { Name: "ClawAttack", Damage: > 0 })
            PlayCharacterSound(SoundType.CharacterHitPassiveSkill);
    }
}
