using System.Globalization;
using System.Numerics;

namespace Game.LiveOps.Pages;

/// <summary>A place in the element around, in percent of its size; a plain number means percent, too.</summary>
public sealed class PositionConfig
{
    public string? X { get; set; }
    public string? Y { get; set; }

    /// <summary>The place as fractions, -1 for what the page leaves open.</summary>
    /// <exception cref="FormatException">The page says something else than a percentage.</exception>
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
