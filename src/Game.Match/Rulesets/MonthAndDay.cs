using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Game.Match.Rulesets;

/// <summary>A day of every year, written as "12-29".</summary>
public readonly record struct MonthAndDay(int Month, int Day) : IParsable<MonthAndDay>, IComparable<MonthAndDay>
{
    /// <summary>The prefix for parsing dates, a leap year, so that 29 February is valid.</summary>
    private const string LeapYear = "2000-";

    public static MonthAndDay Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var day) ? day : throw new FormatException($"\"{text}\" is no day such as \"12-29\".");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out MonthAndDay day)
    {
        var isDay = DateOnly.TryParseExact(LeapYear + text, "yyyy-M-d", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date);
        day = isDay ? new MonthAndDay(date.Month, date.Day) : default;
        return isDay;
    }

    public int CompareTo(MonthAndDay other) => (Month, Day).CompareTo((other.Month, other.Day));
}
