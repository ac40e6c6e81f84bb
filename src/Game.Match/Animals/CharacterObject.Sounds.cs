using Game.Platform.Sound;

namespace Game.Match.Animals;

public sealed partial class CharacterObject
{
    [Dependency] private static partial AudioSystem Audio { get; }

    private OrderedDictionary<SoundType, SoundEvent> _commonSounds = [];
    private Dictionary<SoundType, SoundType> _standIns = [];

    /// <summary>Sets the default sounds, which are used if no skin has its own.</summary>
    public void SetCommonSounds(BaseCharactersSoundConfig sounds) => (_commonSounds, _standIns) = (sounds.CommonSounds, sounds.StandIns);

    /// <summary>Loads the sounds of the animal's voice.</summary>
    public async Task LoadVoice()
    {
        if (Voice.Exists())
            await Audio.LoadBankAsync(Voice.Name);
    }

    /// <summary>
    /// Returns the sound of the skin, of the first skin or the default one, in this order. If there is none, uses the replacement type.
    /// </summary>
    /// <param name="usesPrimalSounds">True while a primal instinct is active, for which skins may have other sounds.</param>
    public SoundEvent GetSoundEvent(SoundType type, bool usesPrimalSounds = false)
    {
        var sound = default(SoundEvent);
        var isKnown = (usesPrimalSounds && (Skin.PrimalSubstituteSounds.TryGetValue(type, out sound) || _skins[0].PrimalSubstituteSounds.TryGetValue(type, out sound)))
            || Skin.Sounds.TryGetValue(type, out sound)
            || _skins[0].Sounds.TryGetValue(type, out sound)
            || _commonSounds.TryGetValue(type, out sound);
        return !isKnown && _standIns.TryGetValue(type, out var other) ? GetSoundEvent(other, usesPrimalSounds) : sound;
    }
}
