using System.Globalization;

namespace Engine.Ui;

/// <summary>Formats values as text. Only number separators depend on the language.</summary>
public static class ValueTexts
{
    private const int MostKept = 10_000;
    private static readonly string?[] Small = new string?[MostKept];

    /// <summary>Formats a value; integers get thousands separators. The format is one of .NET's.</summary>
    /// <param name="culture">The culture for separators; English by default.</param>
    public static string Write(object value, string? format, CultureInfo? culture = null)
    {
        culture ??= CultureInfo.InvariantCulture;
        return value switch
        {
            int number and >= 0 and < MostKept when format == null && (number < 1000 || IsEnglish(culture)) => Small[number] ??= number.ToString("N0", CultureInfo.InvariantCulture),
            sbyte or byte or short or ushort or int or uint or long or ulong when format == null => ((IFormattable)value).ToString("N0", culture),
            float or double or decimal when format == null => ((IFormattable)value).ToString("#,0.##", culture),
            IFormattable formattable => formattable.ToString(format, culture),
            _ => value.ToString() ?? "",
        };
    }

    private static bool IsEnglish(CultureInfo culture) => culture.NumberFormat.NumberGroupSeparator == CultureInfo.InvariantCulture.NumberFormat.NumberGroupSeparator;
}
