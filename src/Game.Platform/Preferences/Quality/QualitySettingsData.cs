using Game.Platform.Modules;

namespace Game.Platform.Preferences;

/// <summary>The default settings of the graphics quality.</summary>
public sealed partial class QualitySettingsData : ModuleData
{
    /// <summary>Increase it to discard the stored quality on all devices.</summary>
    [Field] public int ClassifierVersionNumber { get; set; }

    /// <summary>The tier of each known model.</summary>
    [Field] public Dictionary<string, string> DeviceTiers { get; set; } = [];

    [Field] public DeviceClassifierConfig DeviceClassifier { get; set; } = new();

    public override object ConfigObject => DeviceClassifier;

    public static QualitySettingsData Data
    {
        get
        {
            var loaded = Load<QualitySettingsData>();
            return loaded.Exists() ? loaded : new QualitySettingsData();
        }
    }
}
