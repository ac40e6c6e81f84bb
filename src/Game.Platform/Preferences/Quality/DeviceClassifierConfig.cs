namespace Game.Platform.Preferences;

/// <summary>The tables that assign a graphics quality to devices. The remote configuration can replace them.</summary>
public sealed partial class DeviceClassifierConfig
{
    [Field] public List<QualityIdMap>? DeviceTierMapping { get; set; }
    [Field] public List<QualityIdMap>? DeviceModelMapping { get; set; }
    [Field] public List<QualityIdMap>? GraphicCardNameMapping { get; set; }

    /// <summary>Whether to classify the device again at the next change, and ignore the stored quality.</summary>
    [Field] public bool IgnorePersistedQuality { get; set; }
}
