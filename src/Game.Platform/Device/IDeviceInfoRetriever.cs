namespace Game.Platform.Device;

/// <summary>Provides information about the device and its region.</summary>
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
