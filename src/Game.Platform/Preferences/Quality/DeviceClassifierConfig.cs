namespace Game.Platform.Preferences;

/// <summary>The tables that tell what a device can do; the remote configuration may replace them.</summary>
public sealed partial class DeviceClassifierConfig
{
    [Field] public List<QualityIdMap>? DeviceTierMapping { get; set; }
    [Field] public List<QualityIdMap>? DeviceModelMapping { get; set; }
    [Field] public List<QualityIdMap>? GraphicCardNameMapping { get; set; }

    /// <summary>Judges the device anew at the next change, instead of trusting what was stored.</summary>
    [Field] public bool IgnorePersistedQuality { get; set; }
}
