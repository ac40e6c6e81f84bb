namespace Game.Platform.Device;

/// <summary>Tells about the device and where its owner lives.</summary>
public interface IDeviceInfoRetriever
{
    /// <summary>Two letters such as "CN"; empty when unknown.</summary>
    string RegionCode { get; }

    /// <summary>Two or three letters such as "zh"; empty when unknown.</summary>
    string LanguageCode { get; }

    string TimeZone { get; }
    string DeviceModel { get; }
    string SystemVersion { get; }
    int SystemSdkInt { get; }
}
