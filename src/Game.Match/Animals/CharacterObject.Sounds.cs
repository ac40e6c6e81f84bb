using Game.Platform.Sound;

namespace Game.Match.Animals;

public sealed partial class CharacterObject
{
    [Dependency] private static partial AudioSystem Audio { get; }

    private OrderedDictionary<SoundType, SoundEvent> _commonSounds = [];
    private Dictionary<SoundType, SoundType> _standIns = [];

    /// <summary>Sets what the character falls back to where no skin has a sound.</summary>
    public void SetCommonSounds(BaseCharactersSoundConfig sounds) => (_commonSounds, _standIns) = (sounds.CommonSounds, sounds.StandIns);

    /// <summary>Lets the animal be heard; its voice is loaded only when somebody listens to it.</summary>
    public async Task LoadVoice()
    {
        if (Voice.Exists())
            await Audio.LoadBankAsync(Voice.Name);
    }

    /// <summary>The sound of the skin, else of the first skin, else of all characters; else what stands in for it, if anything does.</summary>
    /// <param name="usesPrimalSounds">A primal instinct is at work, for which skins may have other sounds.</param>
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
