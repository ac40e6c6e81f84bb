namespace Game.Platform.Preferences;

/// <summary>Looks a device up by its model, then by its graphics card, then by its tier.</summary>
public sealed class DefaultDeviceClassifier : IDeviceClassifier
{
    public int? Classify(DeviceSpecs deviceSpecs, DeviceClassifierConfig classifierConfig) =>
        Find(classifierConfig.DeviceModelMapping, deviceSpecs.Model)
        ?? Find(classifierConfig.GraphicCardNameMapping, deviceSpecs.GraphicCardName)
        ?? Find(classifierConfig.DeviceTierMapping, deviceSpecs.Tier);

    private static int? Find(List<QualityIdMap>? mapping, string deviceId)
    {
        foreach (var row in mapping ?? [])
        {
            if (deviceId.Length > 0 && row.Id == deviceId)
                return row.Quality;
        }

        return null;
    }
}
