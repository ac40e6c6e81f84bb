using Engine;
using Game.App;
using Game.Presentation.Effects;

namespace Game.Match.Characters;

/// <summary>The sounds of all characters that have none of their own.</summary>
public sealed partial class BaseCharactersSoundConfig : DataAsset
{
    [Field] public OrderedDictionary<SoundType, SoundEvent> CommonSounds { get; set; } = [];
}
