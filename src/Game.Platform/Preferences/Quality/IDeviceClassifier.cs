namespace Game.Platform.Preferences;

/// <summary>Judges what quality a device can show.</summary>
public interface IDeviceClassifier
{
    /// <summary>The quality's number; none for an unknown device.</summary>
    int? Classify(DeviceSpecs deviceSpecs, DeviceClassifierConfig classifierConfig);
}
