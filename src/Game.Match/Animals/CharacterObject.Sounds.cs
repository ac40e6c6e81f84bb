using Game.Platform.Sound;

namespace Game.Match.Animals;

public sealed partial class CharacterObject
{
    private OrderedDictionary<SoundType, SoundEvent> _commonSounds = [];

    /// <summary>Sets what the character falls back to where no skin has a sound.</summary>
    public void SetCommonSounds(OrderedDictionary<SoundType, SoundEvent> sounds) => _commonSounds = sounds;

    /// <summary>The sound of the skin, else of the first skin, else of all characters; else one that plays nothing.</summary>
    /// <param name="usesPrimalSounds">A primal instinct is at work, for which skins may have other sounds.</param>
    public SoundEvent GetSoundEvent(SoundType type, bool usesPrimalSounds = false)
    {
        var sound = default(SoundEvent);
        _ = (usesPrimalSounds && (Skin.PrimalSubstituteSounds.TryGetValue(type, out sound) || _skins[0].PrimalSubstituteSounds.TryGetValue(type, out sound)))
            || Skin.Sounds.TryGetValue(type, out sound)
            || _skins[0].Sounds.TryGetValue(type, out sound)
            || _commonSounds.TryGetValue(type, out sound);
        return sound;
    }
}
