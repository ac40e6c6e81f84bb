/*
 * Plays one sound as the lion draws breath and others when a special stops. A flag, cleared by a
 * timer, tells whether a breath began a moment ago.
 */
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the lion's breath and its roars, which do not interrupt each other.</summary>
[Voice("lion")]
public sealed class LionSoundController : CharacterSoundController
{
    private const string Roar = "RoarGun";
    private const float SecondsOfRoar = 0.8f;

    private bool _isRoaring;
    private bool _hasDied;

    public override void StartSpecial(SpecialProperties properties)
    {
        if (properties.Name != Roar)
            return;

        // A breath that is still sounding is not stopped, so quick roars overlap. The flag must be
        // read before it is set below.
        if (!_isRoaring && !_hasDied)
            PlayCharacterSound(SoundType.CharacterVOSpecialStop);

        _isRoaring = true;
        PlayCharacterSound(SoundType.CharacterVOSpecial);
        Tween.After(SecondsOfRoar, () => _isRoaring = false).For(this);
    }

    public override void StopSpecial(SpecialProperties properties)
    {
        PlayCharacterSound(SoundType.CharacterStopActiveSkill);
        if (properties.Name == Roar)
            PlayCharacterSound(SoundType.CharacterStartActiveSkill);
    }

    public override void OnDied()
    {
        _hasDied = true;
        base.OnDied();
    }
}
