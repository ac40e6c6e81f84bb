/*
 * Chooses the charge's sounds from the step and duration in SpecialProperties. StartSpecial
 * remembers the step so that OnDied can tell whether the buffalo was running, and death blocks the
 * sounds of later starts.
 */
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the sounds of the buffalo's charge: snorting, hooves and panting.</summary>
[Voice("buffalo")]
public sealed class BuffaloSoundController : CharacterSoundController
{
    private const string Thrust = "ChargedDashThrust";
    private const int Charging = 1;

    private int _step = -1;
    private bool _hasDied;

    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Name != Thrust || _hasDied)
            return;

        _step = properties.Detail;
        // Step 0 plays the voice and step 1 the start of the run; step 2, the toss, has no sound
        // here.
        if (_step <= Charging)
            PlayCharacterSound(_step == Charging ? SoundType.CharacterStartActiveSkill : SoundType.CharacterVOSpecial);
    }

    public override void StopSpecial(SpecialProperties properties)
    {
        if (properties.Name != Thrust || properties.Detail != 0)
            return;

        _step = -1;
        PlayCharacterSound(SoundType.CharacterStopActiveSkill);
        // Duration serves as a flag: the controller sends 1 for a hit and 0 for a miss or an
        // interruption.
        if (properties.Duration > 0)
            PlayCharacterSound(SoundType.CharacterHitActiveSkill);

        PlayCharacterSound(SoundType.CharacterVOSpecialEnd);
    }

    public override void OnDied()
    {
        _hasDied = true;
        if (_step == Charging)
            PlayCharacterSound(SoundType.CharacterStopActiveSkill);

        base.OnDied();
    }
}
