using System.Globalization;
using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>A position within the parent element, in percent of its size. Numbers without a unit are percentages too.</summary>
public sealed class PositionConfig
{
    public string? X { get; set; }
    public string? Y { get; set; }

    /// <summary>The position as fractions; -1 for an axis without a value.</summary>
    /// <exception cref="FormatException">A value is not a percentage.</exception>
    public Vector2 GetPosition() => new(Parse(X), Parse(Y));

    private static float Parse(string? text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return -1;

        return float.TryParse(text.Replace("%", ""), NumberStyles.Float, CultureInfo.InvariantCulture, out var percent)
            ? percent / 100
            : throw new FormatException($"\"{text}\" is no place; popups have them in percent.");
    }
}
