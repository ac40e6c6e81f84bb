namespace Game.Platform.Preferences;

/// <summary>Determines the graphics quality for a device.</summary>
public interface IDeviceClassifier
{
    /// <summary>The number of the quality; none for an unknown device.</summary>
    int? Classify(DeviceSpecs deviceSpecs, DeviceClassifierConfig classifierConfig);
}
