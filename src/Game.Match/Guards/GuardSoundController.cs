/*
 * Adds two kinds of sound to a guard: a taunt repeated at random intervals from Setup until death,
 * and a pair of sounds for each movement event of the animation.
 */
using Game.Match.Animals;
using Game.Match.Players;
using Game.Platform.Sound;

namespace Game.Match.Guards;

/// <summary>Plays a guard's grumbling and the clank of its armour at every step.</summary>
[Voice("guard")]
[Voice("guard_unique")]
public sealed class GuardSoundController : CharacterSoundController
{
    private const float ShortestSilence = 5;
    private const float LongestSilence = 10;

    private Routine _grumbling;

    public override void Setup(CharactersConfigObject characters, PlayerProfile profile)
    {
        base.Setup(characters, profile);
        _grumbling = StartRoutine(Grumble());
    }

    public override void HandleAnimationEvent(string animationEvent)
    {
        // Other events end here and do not reach the base class.
        if (!IsMovementAnimation(animationEvent))
            return;

        PlayCharacterSound(SoundType.CharacterFootstep);
        PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
    }

    public override void OnDied()
    {
        // The loop in Grumble has no end of its own, so a dead guard would go on grumbling.
        _grumbling.Stop();
        base.OnDied();
    }

    private IEnumerable<Wait> Grumble()
    {
        while (true)
        {
            // Waiting first keeps a new guard quiet; a draw of 0.5 gives 7.5 seconds.
            yield return Wait.Seconds(float.Lerp(ShortestSilence, LongestSilence, (float)Runtime.Current.Random.NextDouble()));
            PlayCharacterSound(SoundType.CharacterVOTaunt);
        }
    }
}
