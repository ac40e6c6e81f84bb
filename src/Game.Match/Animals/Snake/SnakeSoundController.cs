/*
 * Adds the pounce's sounds to the usual ones of an animal by listening to the
 * PounceSpecialController on the same object. Setup attaches the handlers and OnDestroy detaches
 * them. Each handler only picks a sound type and leaves the playing to the base class.
 */
using Game.Match.Players;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the snake: it hisses while it aims, and its bite can be heard.</summary>
[Voice("snake")]
public sealed class SnakeSoundController : CharacterSoundController
{
    private PounceSpecialController? _pounce;

    public override void Setup(CharactersConfigObject characters, PlayerProfile profile)
    {
        base.Setup(characters, profile);
        _pounce = GetComponent<PounceSpecialController>();
        // Without the controller the snake still has the sounds that the base class plays.
        if (!_pounce.Exists())
            return;

        _pounce.OnStartAimingPounce += OnStartAiming;
        _pounce.OnFinishAimingPounce += OnFinishAiming;
        _pounce.OnBiteEnemy += OnBite;
    }

    protected override void OnDestroy()
    {
        // Also covers destruction before Setup has run, when the field is still null.
        if (_pounce.Exists())
        {
            _pounce.OnStartAimingPounce -= OnStartAiming;
            _pounce.OnFinishAimingPounce -= OnFinishAiming;
            _pounce.OnBiteEnemy -= OnBite;
        }

        base.OnDestroy();
    }

    private void OnStartAiming() => PlayCharacterSound(SoundType.CharacterChargeActiveSkillStart);

    private void OnFinishAiming() => PlayCharacterSound(SoundType.CharacterChargeActiveSkillStop);

    /// <summary>
    /// The event comes with either value: true plays the sound of a hit, false that of a miss.
    /// </summary>
    private void OnBite(bool hasPounced) => PlayCharacterSound(hasPounced ? SoundType.CharacterHitActiveSkill : SoundType.CharacterMissActiveSkill);
}
