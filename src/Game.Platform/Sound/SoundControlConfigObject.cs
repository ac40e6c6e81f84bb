namespace Game.Platform.Sound;

/// <summary>The sound events that mute and pause other sounds.</summary>
public sealed partial class SoundControlConfigObject : DataAsset
{
    [Field] public Dictionary<SoundControlType, SoundEvent> SoundControlEvents { get; set; } = [];
}
