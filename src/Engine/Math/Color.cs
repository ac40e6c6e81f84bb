/*
 * Carries colours as floats through arithmetic and converts them from and to hex text. TryParse
 * turns the short and long forms into 24 colour bits, which FromRgb splits into channels, and sets
 * opacity separately. The operators don't clamp, so sums may exceed 1 until ToString limits and
 * rounds each channel through Byte.
 */
using System.Globalization;

namespace Engine;

/// <summary>A colour of four floats, not premultiplied.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => default;

    /// <summary>Reads "#rgb", "#rgba", "#rrggbb" or "#rrggbbaa", with or without the "#".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // A failed parse leaves white here, not transparent black.
        color = White;
        text = text.TrimStart('#');
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;

        // The length picks the form, so leading zeros count: "00f" is blue, while the five digits
        // of "0000f" fail.
        switch (text.Length)
        {
            case 3:
                // Multiplying a digit by 0x11 doubles it: "f80" becomes ff8800.
                color = FromRgb((bits >> 8 & 15) * 0x110000 | (bits >> 4 & 15) * 0x1100 | (bits & 15) * 0x11);
                return true;
            case 4:
                color = FromRgb((bits >> 12 & 15) * 0x110000 | (bits >> 8 & 15) * 0x1100 | (bits >> 4 & 15) * 0x11) with { A = (bits & 15) / 15f };
                return true;
            case 6:
                color = FromRgb(bits);
                return true;
            case 8:
                color = FromRgb(bits >> 8) with { A = (bits & 255) / 255f };
                return true;
            default:
                return false;
        }
    }

    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour.");

    /// <summary>
    /// Bits above the lowest 24 are masked off, and the result is opaque.
    /// </summary>
    public static Color FromRgb(uint rgb) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f);

    public static Color Lerp(Color from, Color to, float amount)
    {
        var t = Math.Clamp(amount, 0, 1);
        return new Color(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    public static Color operator *(Color color, float factor) => new(color.R * factor, color.G * factor, color.B * factor, color.A * factor);
    public static Color operator +(Color a, Color b) => new(a.R + b.R, a.G + b.G, a.B + b.B, a.A + b.A);

    /// <summary>"#rrggbbaa", which <see cref="Parse"/> reads back.</summary>
    public override string ToString() => $"#{Byte(R):x2}{Byte(G):x2}{Byte(B):x2}{Byte(A):x2}";

    /// <summary>
    /// Rounds rather than truncates: 0.5 gives 127.5, then 128, written as "80".
    /// </summary>
    private static int Byte(float value) => (int)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
