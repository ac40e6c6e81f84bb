/*
 * Asks the operating system at each call and keeps no results. Region and language both come from
 * Locale, which prefers a registered ISystemLocale and otherwise parses environment variables. The
 * model comes from a file, or is the processor architecture where that file is missing or cannot
 * be read.
 */
using System.Runtime.InteropServices;

namespace Game.Platform.Device;

/// <summary>Reads information about a desktop computer from its operating system.</summary>
internal sealed partial class SystemInfoRetriever : IDeviceInfoRetriever
{
    [Dependency] private static partial ISystemLocale? SystemLocale { get; }

    private const string ModelFile = "/sys/devices/virtual/dmi/id/product_name";

    // The order in which the operating system looks up the language of its messages.
    private static readonly string[] LocaleVariables = ["LC_ALL", "LC_MESSAGES", "LANG"];

    public string RegionCode => Locale.Region;
    public string LanguageCode => Locale.Language;
    public string TimeZone => TimeZoneInfo.Local.Id;
    public string DeviceModel => ReadModel() ?? RuntimeInformation.OSArchitecture.ToString();
    public string SystemVersion => RuntimeInformation.OSDescription;
    public int SystemSdkInt => Environment.OSVersion.Version.Major;

    private static (string Language, string Region) Locale
    {
        get
        {
            // Without a window, only environment variables are available.
            if (SystemLocale is { } system)
                return system.Preferred;

            var name = LocaleVariables.Select(Environment.GetEnvironmentVariable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";
            // "de_DE.UTF-8" is cut to "de_DE", then split into "de" and "DE". The last part counts
            // as the region, so "zh_Hans_CN" gives "CN".
            var parts = name.Split('.', '@')[0].Split('_', '-');
            // "C" and "POSIX" name no language, so both codes stay empty, which the interface
            // defines as unknown.
            return parts[0] is "C" or "POSIX" ? ("", "") : (parts[0], parts.Length > 1 ? parts[^1] : "");
        }
    }

    private static string? ReadModel()
    {
        try
        {
            return File.Exists(ModelFile) ? File.ReadAllText(ModelFile).Trim() : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
