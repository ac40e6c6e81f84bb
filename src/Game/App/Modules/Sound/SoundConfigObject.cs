using Engine;
using Game.Presentation.Effects;

namespace Game.App;

/// <summary>Which event stands for which kind of sound.</summary>
public sealed partial class SoundConfigObject : DataAsset
{
    [Field] public Dictionary<SoundType, SoundEvent> Sounds { get; set; } = [];
}
