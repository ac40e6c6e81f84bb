using System.Globalization;
using System.Text.RegularExpressions;

namespace Game.Platform.Texts;

/// <summary>Writes durations, times and dates.</summary>
public static partial class TimeTexts
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;
    private const int Day = 24 * Hour;
    private const int MostDaysInHours = 3;

    /// <summary>Writes a duration with its two largest units.</summary>
    public static string PrettyStringFromSeconds(long totalSeconds) => totalSeconds switch
    {
        < Minute => Seconds((int)totalSeconds),
        < Hour when totalSeconds % Minute == 0 => Localize("minutes_alone", totalSeconds / Minute),
        < Hour => Join(Minutes((int)(totalSeconds / Minute)), (int)(totalSeconds % Minute), Seconds),
        < Day => Join(Hours((int)(totalSeconds / Hour)), (int)(totalSeconds % Hour / Minute), Minutes),
        _ => Join(Days((int)(totalSeconds / Day)), (int)(totalSeconds % Day / Hour), Hours),
    };

    /// <summary>Writes a duration with its two largest units, and the names of the units in the given font size.</summary>
    public static string PrettierStringFromSeconds(long totalSeconds, int size) => Units.Replace(PrettyStringFromSeconds(totalSeconds), $"<size={size}>$0</size>");

    /// <summary>Writes a duration with its largest unit only. Up to three days are written in hours.</summary>
    public static string SimplePrettyStringFromSeconds(long totalSeconds) => totalSeconds switch
    {
        < Minute => Seconds((int)totalSeconds),
        < Hour => PrettyStringFromSeconds(totalSeconds - totalSeconds % Minute),
        < (MostDaysInHours + 1) * Day => Hours((int)(totalSeconds / Hour)),
        _ => Days((int)(totalSeconds / Day)),
    };

    /// <summary>Writes the age of something with its largest unit only.</summary>
    public static string AgeFromSeconds(long totalSeconds) => totalSeconds < Day ? SimplePrettyStringFromSeconds(totalSeconds) : Days((int)(totalSeconds / Day));

    /// <summary>The time of day: "18:05".</summary>
    public static string ShortTime(DateTime moment) => moment.ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>A day of this year: "24 Dec".</summary>
    public static string ShortDate(DateTime moment) => moment.ToString(Localize("short_date_format"), CultureInfo.InvariantCulture);

    public static string Days(int count) => Localize("day_abbreviation", count);
    public static string Hours(int count) => Localize("hour_abbreviation", count);
    public static string Minutes(int count) => Localize("min_abbreviation", count);
    public static string Seconds(int count) => Localize("second_abbreviation", count);

    [GeneratedRegex(@"\p{L}+")]
    private static partial Regex Units { get; }

    private static string Join(string first, int rest, Func<int, string> unit) => rest > 0 ? $"{first} {unit(rest)}" : first;
}
