/*
 * Blends colours and opacity along two independent lists of keys. Evaluate takes red, green and
 * blue from ColorAt and replaces the alpha with that of AlphaAt, so the alpha inside a colour key
 * has no effect there. TryParse therefore copies the alphas of the colours into opacity keys
 * unless the text has its own after a bar. ToString writes both lists, with the colours made
 * opaque.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine;

/// <summary>A colour over a range from 0 to 1, with opacity on keys of its own. It never changes; make a new one instead.</summary>
/// <remarks>Written "0:#ff8800 1:#ffffff00", or with separate opacity "0:#ff8800 1:#ffffff | 0:1 0.7:1 1:0"; the word "steps" in front keeps each colour until the next key.</remarks>
public sealed class Gradient : IParsable<Gradient>
{
    private readonly ColorKey[] _colors;
    private readonly AlphaKey[] _alphas;

    public Gradient(ReadOnlySpan<ColorKey> colors, ReadOnlySpan<AlphaKey> alphas, bool steps = false)
    {
        // OrderBy is stable, unlike Array.Sort: keys with equal times stay in the given order, so
        // two of them can form a hard edge.
        _colors = [.. colors.ToArray().OrderBy(static key => key.Time)];
        _alphas = [.. alphas.ToArray().OrderBy(static key => key.Time)];
        Steps = steps;
    }

    public Gradient(Color from, Color to)
        : this([new ColorKey(0, from), new ColorKey(1, to)], [new AlphaKey(0, from.A), new AlphaKey(1, to.A)])
    {
    }

    public readonly record struct ColorKey(float Time, Color Color);

    public readonly record struct AlphaKey(float Time, float Alpha);

    public ReadOnlySpan<ColorKey> Colors => _colors;
    public ReadOnlySpan<AlphaKey> Alphas => _alphas;

    /// <summary>Whether each key's colour holds until the next key instead of blending.</summary>
    public bool Steps { get; }

    public Color Evaluate(float time) => ColorAt(time) with { A = AlphaAt(time) };

    private Color ColorAt(float time)
    {
        // Without colour keys the gradient is white, and without alpha keys opaque.
        if (_colors.Length == 0)
            return Color.White;

        if (time <= _colors[0].Time)
            return _colors[0].Color;

        if (time >= _colors[^1].Time)
            return _colors[^1].Color;

        var next = 1;
        // Stops at the first key later than the time, which exists because the time is before the
        // last key. The two keys chosen thus differ in time even among duplicates, and the
        // division below is never by zero.
        while (_colors[next].Time <= time)
            next++;

        var (from, to) = (_colors[next - 1], _colors[next]);
        // With red at 0 and blue at 1, time 0.25 gives a quarter of the way to blue, or plain red
        // with steps.
        return Steps ? from.Color : Color.Lerp(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
    }

    private float AlphaAt(float time)
    {
        if (_alphas.Length == 0)
            return 1;

        if (time <= _alphas[0].Time)
            return _alphas[0].Alpha;

        if (time >= _alphas[^1].Time)
            return _alphas[^1].Alpha;

        var next = 1;
        while (_alphas[next].Time <= time)
            next++;

        var (from, to) = (_alphas[next - 1], _alphas[next]);
        // Steps holds opacity too, not only colour.
        return Steps ? from.Alpha : float.Lerp(from.Alpha, to.Alpha, (time - from.Time) / (to.Time - from.Time));
    }

    public static Gradient Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var gradient) ? gradient : throw new FormatException($"\"{text}\" is no gradient such as 0:#ff8800 1:#ffffff00.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, [MaybeNullWhen(false)] out Gradient gradient)
    {
        gradient = null;
        var halves = (text ?? "").Split('|');
        var words = halves[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var steps = words.FirstOrDefault() == "steps";
        if (steps)
            words = words[1..];

        // Rejects blank text, "steps" alone, a missing colour half and more than one bar.
        if (words.Length == 0 || halves.Length > 2)
            return false;

        var colors = new ColorKey[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            // Without a colon the index is -1, so the slice below starts at 0 and the whole word
            // is a colour at time 0: "#ff8800" alone is a valid gradient.
            var at = words[i].IndexOf(':');
            var time = 0f;
            if ((at >= 0 && !Number(words[i].AsSpan(0, at), out time)) || !Color.TryParse(words[i].AsSpan(at + 1), out var color))
                return false;

            colors[i] = new ColorKey(time, color);
        }

        // Used when there is no bar. Otherwise the second half replaces these keys, and any alpha
        // digits in the colours are ignored.
        var alphas = colors.Select(static key => new AlphaKey(key.Time, key.Color.A)).ToArray();
        if (halves.Length == 2 && !TryParseAlphas(halves[1], out alphas))
            return false;

        gradient = new Gradient(colors, alphas, steps);
        return true;
    }

    public override string ToString()
    {
        // Colours are rounded to 8 bits per channel here, while times and opacities are written as
        // plain numbers.
        var colors = _colors.Select(static key => string.Create(CultureInfo.InvariantCulture, $"{key.Time}:{key.Color with { A = 1 }}"));
        var alphas = _alphas.Select(static key => string.Create(CultureInfo.InvariantCulture, $"{key.Time}:{key.Alpha}"));
        return $"{(Steps ? "steps " : "")}{string.Join(' ', colors)} | {string.Join(' ', alphas)}";
    }

    private static bool TryParseAlphas(string text, out AlphaKey[] alphas)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        alphas = new AlphaKey[words.Length];
        for (var i = 0; i < words.Length; i++)
        {
            var at = words[i].IndexOf(':');
            // Unlike a colour, an opacity needs its time: "0.5" alone is refused.
            if (at < 0 || !Number(words[i].AsSpan(0, at), out var time) || !Number(words[i].AsSpan(at + 1), out var alpha))
                return false;

            alphas[i] = new AlphaKey(time, alpha);
        }

        // A bar with nothing after it fails the whole parse.
        return alphas.Length > 0;
    }

    /// <summary>
    /// The invariant culture keeps the point as decimal sign on every system. NaN and infinity are
    /// refused, as they would break the search between keys and the blending.
    /// </summary>
    private static bool Number(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
