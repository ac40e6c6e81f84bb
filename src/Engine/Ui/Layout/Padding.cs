using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine.Ui;

/// <summary>The empty space inside the four edges of a rectangle.</summary>
/// <remarks>Content writes one number for all edges, two for the horizontal and vertical ones, or all four.</remarks>
public readonly record struct Padding(float Left, float Right, float Top, float Bottom) : IParsable<Padding>
{
    public Padding(float all) : this(all, all, all, all)
    {
    }

    public float Sum(Axis axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;

    /// <summary>The space before the first element: at the left or at the top.</summary>
    public float Start(Axis axis) => axis == Axis.Horizontal ? Left : Top;

    public static Padding Parse(string s, IFormatProvider? provider) =>
        TryParse(s, provider, out var result) ? result : throw new FormatException($"\"{s}\" is no padding such as 5, 5 10 or 5 5 10 10.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out Padding result)
    {
        result = default;
        var words = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var edges = new float[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out edges[i]))
                return false;
        }

        result = edges switch
        {
            [var all] => new Padding(all),
            [var sides, var ends] => new Padding(sides, sides, ends, ends),
            [var left, var right, var top, var bottom] => new Padding(left, right, top, bottom),
            _ => default,
        };
        return edges.Length is 1 or 2 or 4;
    }
}
