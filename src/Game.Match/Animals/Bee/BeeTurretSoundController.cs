/*
 * Turns the events of the turret's life into single sounds: Setup plays the construction,
 * StartEffect the shots and OnDied the end.
 */
using Game.Match.Effects;
using Game.Match.Players;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the bee's turret: its construction, its shots and its end.</summary>
[Voice("beeturret")]
public sealed class BeeTurretSoundController : CharacterSoundController, IEffect
{
    public override void Setup(CharactersConfigObject characters, PlayerProfile profile)
    {
        base.Setup(characters, profile);
        PlayCharacterSound(SoundType.CharacterStartActiveSkill);
    }

    /// <summary>
    /// Honey bombs and wax shots have different sounds; other effects stay silent.
    /// </summary>
    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects)
    {
        if (effect == EffectType.BeeHoneyBombShoot)
            PlayCharacterSound(SoundType.CharacterStartPassiveSkill);
        else if (effect == EffectType.BeeTurretProjectileShoot)
            PlayCharacterSound(SoundType.CharacterActiveSkill1);
    }

    /// <summary>
    /// Sounds are tied to the start of an effect, so its end and its updates need no reaction.
    /// </summary>
    public void StopEffect(EffectType effect, params object[] objects)
    {
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    public override void OnDied() => PlayCharacterSound(SoundType.CharacterActiveSkill2);
}
