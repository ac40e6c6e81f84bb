/*
 * Plays one song at a time: StartSpecial stops the previous sound by its stored id and starts the
 * one that the special's name asks for.
 */
using Game.Match.Input;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the macaw's songs.</summary>
[Voice("bluemacaw")]
public sealed class BlueMacawSoundController : CharacterSoundController
{
    private uint _songId;

    /// <summary>The special's name contains the previous song and the next one.</summary>
    public override void StartSpecial(SpecialProperties properties)
    {
        SoundsManager.Stop(_songId);
        // Takes the last word, so "Heal Speed" plays the speed song and "Heal None" the stop
        // sound.
        _ = Enum.TryParse<MusicAuraType>(properties.Name?.Split(' ')[^1], out var song);
        _songId = CharacterSoundEvent(song switch
        {
            MusicAuraType.Heal => SoundType.CharacterVOMusicAuraHeal,
            MusicAuraType.Speed => SoundType.CharacterVOMusicAuraSpeed,
            MusicAuraType.Damage => SoundType.CharacterVOMusicAuraDamage,
            MusicAuraType.All => SoundType.SkillPrimalStart,
            _ => SoundType.CharacterVOSpecialStop,
        }).Play(SceneObject);
    }

    /// <summary>
    /// The end of the music arrives in StartSpecial as a change to None, so nothing is stopped
    /// here.
    /// </summary>
    public override void StopSpecial(SpecialProperties properties)
    {
    }
}
