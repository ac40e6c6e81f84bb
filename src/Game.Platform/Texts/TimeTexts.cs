using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Writes times that are left.</summary>
public static partial class TimeTexts
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;
    private const int MostDaysInHours = 3;

    /// <summary>A time with its two largest units.</summary>
    public static string PrettyStringFromSeconds(long totalSeconds) => totalSeconds switch
    {
        < Minute => Seconds((int)totalSeconds),
        < Hour => Join(Minutes((int)(totalSeconds / Minute)), (int)(totalSeconds % Minute), Seconds),
        < Day => Join(Hours((int)(totalSeconds / Hour)), (int)(totalSeconds % Hour / Minute), Minutes),
        _ => Join(Days((int)(totalSeconds / Day)), (int)(totalSeconds % Day / Hour), Hours),
    };

    /// <summary>The same with its units in another size than its numbers.</summary>
    public static string PrettierStringFromSeconds(long totalSeconds, int size) => Units.Replace(PrettyStringFromSeconds(totalSeconds), $"<size={size}>$0</size>");

    /// <summary>A time with its largest unit only; up to three days count in hours.</summary>
    public static string SimplePrettyStringFromSeconds(long totalSeconds) => totalSeconds switch
    {
        < Minute => Seconds((int)totalSeconds),
        < Hour => Minutes((int)(totalSeconds / Minute)),
        < (MostDaysInHours + 1) * Day => Hours((int)(totalSeconds / Hour)),
        _ => Days((int)(totalSeconds / Day)),
    };

    public static string Days(int count) => LocalizationManager.GetLocalizedString("day_abbreviation", count);
    public static string Hours(int count) => LocalizationManager.GetLocalizedString("hour_abbreviation", count);
    public static string Minutes(int count) => LocalizationManager.GetLocalizedString("min_abbreviation", count);
    public static string Seconds(int count) => LocalizationManager.GetLocalizedString("second_abbreviation", count);

    [GeneratedRegex("[smhd]")]
    private static partial Regex Units { get; }

    private static string Join(string first, int rest, Func<int, string> unit) => rest > 0 ? $"{first} {unit(rest)}" : first;
}
