namespace Game.Platform.Sound;

/// <summary>The events that mute and pause.</summary>
public sealed partial class SoundControlConfigObject : DataAsset
{
    [Field] public Dictionary<SoundControlType, SoundEvent> SoundControlEvents { get; set; } = [];
}
