using Game.Platform.Modules;

namespace Game.Platform.Device;

/// <summary>The region, language and time zone of the device. Refreshed whenever the program comes to the front.</summary>
public sealed partial class Region : AutoCreateSingleton<Region>
{
    [Dependency] private static partial Facts Shared { get; }

    /// <summary>The region's code, such as "CN".</summary>
    public static string Id => Known.Id;

    /// <summary>The language's code, such as "zh".</summary>
    public static string Locale => Known.Locale;

    public static string TimeZone => Known.TimeZone;

    /// <summary>The values can still be read while the program ends, when they are not refreshed any more.</summary>
    private static Facts Known
    {
        get
        {
            Create();
            return Shared;
        }
    }

    protected override void Awake() => Shared.Refresh();

    protected override void OnApplicationPause(bool paused) => Shared.Refresh();
    protected override void OnApplicationFocus(bool focused) => Shared.Refresh();

    private sealed class Facts
    {
        public Facts() => Refresh();

        public string Id { get; private set; } = "";
        public string Locale { get; private set; } = "";
        public string TimeZone { get; private set; } = "";

        public void Refresh()
        {
            var device = DeviceInfo.Retriever;
            (Id, Locale, TimeZone) = (device.RegionCode, device.LanguageCode, device.TimeZone);
        }
    }
}
