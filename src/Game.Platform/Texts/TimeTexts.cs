namespace Game.Platform.Texts;

/// <summary>Writes times that are left with their two largest units.</summary>
public static class TimeTexts
{
    public static string PrettyStringFromSeconds(long totalSeconds)
    {
        var exactHours = totalSeconds / 3600f;
        var hours = (int)exactHours;
        var exactMinutes = (exactHours - hours) * 60;
        var minutes = (int)exactMinutes;
        var seconds = (int)MathF.Round((exactMinutes - minutes) * 60);
        return hours switch
        {
            < 1 when minutes < 1 => Seconds(seconds),
            < 1 => Join(Minutes(minutes), seconds, Seconds),
            > 23 => Join(Days(hours / 24), hours % 24, Hours),
            _ => Join(Hours(hours), minutes, Minutes),
        };
    }

    public static string Days(int count) => LocalizationManager.GetLocalizedString("day_abbreviation", count);
    public static string Hours(int count) => LocalizationManager.GetLocalizedString("hour_abbreviation", count);
    public static string Minutes(int count) => LocalizationManager.GetLocalizedString("min_abbreviation", count);
    public static string Seconds(int count) => LocalizationManager.GetLocalizedString("second_abbreviation", count);

    private static string Join(string first, int rest, Func<int, string> unit) => rest > 0 ? $"{first} {unit(rest)}" : first;
}
