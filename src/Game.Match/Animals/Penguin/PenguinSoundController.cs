/*
 * Plays a sound when the special starts, schedules a cheer for two seconds later and holds back
 * the animation's movement events until the special stops.
 */
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the penguin. While it slides, it cheers, and its footsteps are silent.</summary>
[Voice("penguin")]
public sealed class PenguinSoundController : CharacterSoundController
{
    private const float SecondsToCheer = 2;

    private bool _isSliding;
    private Tween _cheer;

    public override void StartSpecial(SpecialProperties properties)
    {
        base.StartSpecial(properties);
        _isSliding = true;
        PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
        // A repeated start replaces the waiting cheer, so they do not pile up.
        _cheer.Kill();
        _cheer = Tween.After(SecondsToCheer, () => PlayCharacterSound(SoundType.CharacterVOPassive)).For(this);
    }

    public override void StopSpecial(SpecialProperties properties)
    {
        base.StopSpecial(properties);
        _isSliding = false;
        // A slide of less than two seconds therefore ends without a cheer.
        _cheer.Kill();
    }

    public override void HandleAnimationEvent(string animationEvent)
    {
        if (!_isSliding || !IsMovementAnimation(animationEvent))
            base.HandleAnimationEvent(animationEvent);
    }
}
