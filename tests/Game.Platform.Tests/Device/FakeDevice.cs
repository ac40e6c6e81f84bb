using Game.Platform.Device;

namespace Game.Platform.Tests.Device;

/// <summary>A device with a language and a region that the test chooses.</summary>
internal sealed record FakeDevice(string LanguageCode, string RegionCode) : IDeviceInfoRetriever
{
    public string TimeZone => "UTC";
    public string DeviceModel => "Toaster";
    public string SystemVersion => "1";
    public int SystemSdkInt => 1;
}
