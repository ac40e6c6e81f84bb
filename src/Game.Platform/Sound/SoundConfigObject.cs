namespace Game.Platform.Sound;

/// <summary>Which event stands for which kind of sound.</summary>
public sealed partial class SoundConfigObject : DataAsset
{
    [Field] public Dictionary<SoundType, SoundEvent> Sounds { get; set; } = [];
}
