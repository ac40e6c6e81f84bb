using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>The sounds of a graph. Nodes refer to them by index.</summary>
public sealed partial class AbilitySoundDB : DataAsset
{
    [Field] public SoundEvent[] AbilitySounds { get; set; } = [];
}

/// <summary>A node that plays a sound of the graph.</summary>
internal interface IPlaysGraphSound
{
    int SoundId { get; }
}
