/*
 * Facts copies its values in property initializers, so they are read when the shared instance is
 * constructed and stay fixed afterwards. They come from Retriever, which prefers a registered
 * IDeviceInfoRetriever to SystemInfoRetriever. Region also uses Retriever, but reads it again at
 * each refresh.
 */
namespace Game.Platform.Device;

/// <summary>The model and the operating system of the device. Read once.</summary>
public static partial class DeviceInfo
{
    [Dependency] private static partial Facts Shared { get; }
    [Dependency] private static partial IDeviceInfoRetriever? DeviceInfoRetriever { get; }
    [Dependency] private static partial SystemInfoRetriever SystemInfoRetriever { get; }

    public static string Model => Shared.Model;
    public static string SystemVersion => Shared.SystemVersion;
    public static int SystemSdkInt => Shared.SystemSdkInt;

    internal static IDeviceInfoRetriever Retriever =>
        DeviceInfoRetriever ?? SystemInfoRetriever;

    private sealed class Facts
    {
        public string Model { get; } = Retriever.DeviceModel;
        public string SystemVersion { get; } = Retriever.SystemVersion;
        public int SystemSdkInt { get; } = Retriever.SystemSdkInt;
    }
}
