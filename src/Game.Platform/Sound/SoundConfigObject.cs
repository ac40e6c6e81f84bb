namespace Game.Platform.Sound;

/// <summary>The sound event for each type of sound.</summary>
public sealed partial class SoundConfigObject : DataAsset
{
    [Field] public Dictionary<SoundType, SoundEvent> Sounds { get; set; } = [];
}
