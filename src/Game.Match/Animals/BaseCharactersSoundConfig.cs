using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The sounds of all characters that have none of their own.</summary>
public sealed partial class BaseCharactersSoundConfig : DataAsset
{
    [Field] public OrderedDictionary<SoundType, SoundEvent> CommonSounds { get; set; } = [];

    /// <summary>What a character lets hear instead where neither it nor all have such a sound.</summary>
    [Field] public Dictionary<SoundType, SoundType> StandIns { get; set; } = [];
}
