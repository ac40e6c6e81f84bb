using Engine;
using Game.Presentation.Effects;

namespace Game.App;

/// <summary>The events that mute and pause.</summary>
public sealed partial class SoundControlConfigObject : DataAsset
{
    [Field] public Dictionary<SoundControlType, SoundEvent> SoundControlEvents { get; set; } = [];
}
