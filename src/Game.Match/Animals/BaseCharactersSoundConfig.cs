using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Default sounds for animals that do not have their own.</summary>
public sealed partial class BaseCharactersSoundConfig : DataAsset
{
    [Field] public OrderedDictionary<SoundType, SoundEvent> CommonSounds { get; set; } = [];

    /// <summary>Replacement for a sound type if neither the animal nor the default sounds have one.</summary>
    [Field] public Dictionary<SoundType, SoundType> StandIns { get; set; } = [];
}
