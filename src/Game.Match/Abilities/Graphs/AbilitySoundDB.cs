using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>The sounds of a graph; its nodes name them by their place.</summary>
public sealed partial class AbilitySoundDB : DataAsset
{
    [Field] public SoundEvent[] AbilitySounds { get; set; } = [];
}

/// <summary>Plays one of the graph's sounds.</summary>
internal interface IPlaysGraphSound
{
    int SoundId { get; }
}
