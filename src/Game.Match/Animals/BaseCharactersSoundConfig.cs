using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>The sounds of all characters that have none of their own.</summary>
public sealed partial class BaseCharactersSoundConfig : DataAsset
{
    [Field] public OrderedDictionary<SoundType, SoundEvent> CommonSounds { get; set; } = [];
}
