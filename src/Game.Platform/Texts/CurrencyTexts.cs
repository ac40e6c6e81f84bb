using System.Globalization;

namespace Game.Platform.Texts;

/// <summary>Writes amounts of currency briefly, such as 123K or 1.2345M.</summary>
public static class CurrencyTexts
{
    private const int Thousands = 100_000;
    private const int Millions = 1_000_000;

    public static string FormatCurrencyValues(double value) =>
        ConvertCurrencyValues(value).ToString("#,0.####", CultureInfo.InvariantCulture) + GetSuffixForValue(value);

    public static string GetSuffixForValue(double value) => value switch
    {
        >= Millions => "M",
        >= Thousands => "K",
        _ => "",
    };

    /// <summary>Returns the number in front of the suffix, rounded down so that players never see more than they own.</summary>
    public static float ConvertCurrencyValues(double value)
    {
        var shown = value switch
        {
            >= Millions => value / Millions,
            >= Thousands => value / 1000,
            _ => value,
        };
        if (shown is < 1 or >= 1000)
            return (float)Math.Floor(shown);

        var size = Math.Log(shown);
        var scale = Math.Pow(10, Math.Max(0, (size < 1 ? 4 : 3) - (int)size));
        return (float)(Math.Floor(shown * scale) / scale);
    }
}
