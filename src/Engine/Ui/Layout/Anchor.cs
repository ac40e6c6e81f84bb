using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine.Ui;

/// <summary>The side of the parent to which an element is attached, with the pivot on the same side.</summary>
/// <remarks>Content writes words: "top left", "bottom", "center", or "fill", "fill top", "fill left" for elements that stretch.</remarks>
public readonly record struct Anchor(Vector2 Min, Vector2 Max, Vector2 Pivot) : IParsable<Anchor>
{
    public static Anchor Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var result) ? result : throw new FormatException($"\"{s}\" is no anchor such as top left, center or fill bottom.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out Anchor result)
    {
        result = default;
        var point = new Vector2(0.5f);
        var fills = false;
        var (hasX, hasY) = (false, false);
        foreach (var word in (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (word)
            {
                case "left" or "right":
                    point.X = word == "left" ? 0 : 1;
                    hasX = true;
                    break;
                case "top" or "bottom":
                    point.Y = word == "top" ? 1 : 0;
                    hasY = true;
                    break;
                case "fill":
                    fills = true;
                    break;
                case "center":
                    break;
                default:
                    return false;
            }
        }

        // With "fill" and a named edge, the element is attached to that edge and stretches in the other direction.
        var stretch = fills ? new Vector2(hasX && !hasY ? 0 : 1, hasY && !hasX ? 0 : 1) : Vector2.Zero;
        result = new Anchor(point * (Vector2.One - stretch), point * (Vector2.One - stretch) + stretch, point);
        return !string.IsNullOrWhiteSpace(s) && !(fills && hasX && hasY);
    }
}
