using Game.Platform.Modules;

namespace Game.Platform.Device;

/// <summary>The region, language and time zone of the device, as they were when the program last came to the front.</summary>
public sealed class Region : AutoCreateSingleton<Region>
{
    private string _id = "";
    private string _locale = "";
    private string _timeZone = "";

    /// <summary>The region's code, such as "CN".</summary>
    public static string Id => Read(static region => region._id);

    /// <summary>The language's code, such as "zh".</summary>
    public static string Locale => Read(static region => region._locale);

    public static string TimeZone => Read(static region => region._timeZone);

    protected override void Awake() => Refresh();

    protected override void OnApplicationPause(bool paused) => Refresh();
    protected override void OnApplicationFocus(bool focused) => Refresh();

    private static string Read(Func<Region, string> fact)
    {
        var instance = Instance;
        return instance.Exists() ? fact(instance) : "";
    }

    private void Refresh()
    {
        var device = DeviceInfo.Retriever;
        (_id, _locale, _timeZone) = (device.RegionCode, device.LanguageCode, device.TimeZone);
    }
}
