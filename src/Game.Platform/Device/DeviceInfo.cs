namespace Game.Platform.Device;

/// <summary>What the device is and which system it runs; read once.</summary>
public static class DeviceInfo
{
    public static string Model => Runtime.Current.Get<Facts>().Model;
    public static string SystemVersion => Runtime.Current.Get<Facts>().SystemVersion;
    public static int SystemSdkInt => Runtime.Current.Get<Facts>().SystemSdkInt;

    internal static IDeviceInfoRetriever Retriever =>
        Runtime.Current.Find<IDeviceInfoRetriever>() ?? Runtime.Current.Get<SystemInfoRetriever>();

    private sealed class Facts
    {
        public string Model { get; } = Retriever.DeviceModel;
        public string SystemVersion { get; } = Retriever.SystemVersion;
        public int SystemSdkInt { get; } = Retriever.SystemSdkInt;
    }
}
