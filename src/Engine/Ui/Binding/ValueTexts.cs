using System.Globalization;

namespace Engine.Ui;

/// <summary>Writes values without knowing any language.</summary>
public static class ValueTexts
{
    private const int MostKept = 10_000;
    private static readonly string?[] Small = new string?[MostKept];

    /// <summary>Whole numbers get separators; the format is one of .NET's.</summary>
    public static string Write(object value, string? format) => value switch
    {
        int number and >= 0 and < MostKept when format == null => Small[number] ??= Write(number),
        sbyte or byte or short or ushort or int or uint or long or ulong when format == null => ((IFormattable)value).ToString("N0", CultureInfo.InvariantCulture),
        float or double or decimal when format == null => ((IFormattable)value).ToString("#,0.##", CultureInfo.InvariantCulture),
        IFormattable formattable => formattable.ToString(format, CultureInfo.InvariantCulture),
        _ => value.ToString() ?? "",
    };

    private static string Write(int number) => number.ToString("N0", CultureInfo.InvariantCulture);
}
