using System.Globalization;
using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>Parses single values of style sheets: lengths and colours.</summary>
/// <param name="adapter">Resolves colour names; null if names are not allowed.</param>
/// <param name="canvas">The size of the screen in pixels, for the units "vw" and "vh".</param>
public sealed class CssValueParser(RAdapter? adapter, Vector2 canvas)
{
    private const string Units = " px em ex pt in pc mm cm vh vw ";

    /// <summary>True if a number precedes the unit. The last two characters count
    /// as the unit whatever they are, so "100" is valid and "10" is not.</summary>
    public static bool IsValidLength(string value) =>
        value.Length > 1 && TryParse(value.AsSpan(0, value.Length - (value[^1] == '%' ? 1 : 2)), out _);

    /// <summary>A number, or a percentage of <paramref name="hundredPercent"/>; 0 for anything else.</summary>
    public static double ParseNumber(ReadOnlySpan<char> number, double hundredPercent)
    {
        var isPercentage = number is [.., '%'];
        TryParse(isPercentage ? number[..^1] : number, out var result);
        return isPercentage ? result / 100 * hundredPercent : result;
    }

    /// <summary>Converts a length to pixels.</summary>
    /// <param name="fontAdjust">True to convert pixels to points.</param>
    /// <param name="returnPoints">True to leave points unconverted.</param>
    public double ParseLength(string length, double hundredPercent, double emFactor, string defaultUnit = "", bool fontAdjust = false, bool returnPoints = false)
    {
        if (length.EndsWith('%'))
            return ParseNumber(length, hundredPercent);

        var unit = GetUnit(length);
        var number = ParseNumber(length.AsSpan(0, length.Length - unit.Length), hundredPercent);
        return number * (unit is "" ? defaultUnit : unit) switch
        {
            "px" => fontAdjust ? 0.75 : 1,
            "em" => emFactor,
            "ex" => emFactor * 0.5,
            "pt" => returnPoints ? 1 : 96 / 72f,
            "in" => 96,
            "pc" => 16,
            "mm" => 96 / 25.4f,
            "cm" => 96 / 2.54f,
            "vh" => (int)canvas.Y / 100,
            "vw" => (int)canvas.X / 100,
            _ => 0,
        };
    }

    public bool IsColorValid(string value) => TryGetColor(value, out _);

    /// <summary>Parses "#rgb", "#rrggbb", "rgb(r, g, b)", "rgba(r, g, b, a)" with an alpha from 0 to 255, and colour names.</summary>
    public bool TryGetColor(string value, out Color32 color)
    {
        color = default;
        if (value is ['#', _, ..])
            return value.Length is 4 or 7 && TryGetHex(value, out color);

        if (value.Length > 10 && value[^1] == ')' && value.StartsWith("rgb(", StringComparison.OrdinalIgnoreCase))
            return TryGetBytes(value.AsSpan(4), 3, out color);

        if (value.Length > 13 && value[^1] == ')' && value.StartsWith("rgba(", StringComparison.OrdinalIgnoreCase))
            return TryGetBytes(value.AsSpan(5), 4, out color);

        color = value == "" || adapter == null ? default : adapter.GetColor(value);
        return color.A != 0;
    }

    /// <summary>The number without its unit.</summary>
    internal static float ParseOffset(string length) =>
        (float)ParseNumber(length.AsSpan(0, length.Length - GetUnit(length).Length), 1);

    internal static bool TryParse(ReadOnlySpan<char> text, out double number)
    {
        if (double.TryParse(text, NumberStyles.Number, CultureInfo.InvariantCulture, out number) && double.IsFinite(number))
            return true;

        number = 0;
        return false;
    }

    private static string GetUnit(string length) =>
        length.Length > 2 && Units.Contains($" {length[^2..]} ", StringComparison.Ordinal) ? length[^2..] : "";

    private static bool TryGetHex(string value, out Color32 color)
    {
        var isColor = Color.TryParse(value, out var parsed);
        color = parsed;
        return isColor;
    }

    private static bool TryGetBytes(ReadOnlySpan<char> text, int count, out Color32 color)
    {
        color = default;
        Span<byte> bytes = [0, 0, 0, 255];
        for (var i = 0; i < count; i++)
        {
            text = text.TrimStart();
            var length = text.IndexOfAnyExceptInRange('0', '9');
            if (length < 1 || !byte.TryParse(text[..length], CultureInfo.InvariantCulture, out bytes[i]))
                return false;

            text = text[(length + 1)..];
        }

        color = new Color32(bytes[0], bytes[1], bytes[2], bytes[3]);
        return true;
    }
}
