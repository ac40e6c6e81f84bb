/*
 * Plays the cast sound only if more than two seconds of ticks have passed since the last one,
 * while the start sound plays at each conjuring. Both stop callbacks share Stop.
 */
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the capybara's bath, but not for each attempt to start one.</summary>
[Voice("capybara")]
public sealed class CapybaraSoundController : CharacterSoundController, IConjuredPassiveSkill
{
    private const float SecondsBetweenCasts = 2;

    private int _lastTickStartConjuring;
    private bool _startedSFX;

    public void OnStartConjuringPassiveSkillEffect()
    {
        if (Tick - _lastTickStartConjuring > GameCore.ToTicksFromSeconds(SecondsBetweenCasts))
        {
            PlayCharacterSound(SoundType.CharacterStartCastPassiveSkill);
            _lastTickStartConjuring = Tick;
        }

        PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
        _startedSFX = true;
    }

    public void OnStopConjuringPassiveSkillEffect() => Stop();

    public void OnStartPassiveSkillEffect()
    {
    }

    public void OnStopPassiveSkillEffect() => Stop();

    private void Stop()
    {
        // The flag lets one stop sound follow a start: when conjuring completes, its stop callback
        // plays it, and the later end of healing stays silent.
        if (_startedSFX)
            PlayCharacterSound(SoundType.CharacterStopPassiveSkill);

        _startedSFX = false;
    }
}
