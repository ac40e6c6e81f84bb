/*
 * Converts between curve text and AnimationCurve. Read takes an optional wrap word, then has
 * ReadKey parse each remaining word into a key. Slopes given as "smooth" or "linear" depend on
 * neighbouring keys, so ReadKey stores markers for them and FillSlopes replaces these once all
 * keys are known. Write emits the resulting numbers, not the original words, except for "hold".
 */
using System.Globalization;

namespace Engine;

/// <summary>Reads and writes curves as content writes them.</summary>
internal static class CurveText
{
    /// <summary>
    /// Marks a slope still to be computed. Number refuses NaN and infinities, so no number in the
    /// text can be mistaken for a marker.
    /// </summary>
    private const float Smooth = float.NaN;
    private const float Straight = float.NegativeInfinity;

    public static AnimationCurve? Read(string? text)
    {
        var words = (text ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var wrap = words.FirstOrDefault() switch
        {
            "loop" => CurveWrap.Loop,
            "pingpong" => CurveWrap.PingPong,
            _ => CurveWrap.Clamp,
        };
        var first = wrap == CurveWrap.Clamp ? 0 : 1;
        // Nothing is left to read: the text was null, blank or only a wrap word.
        if (words.Length == first)
            return null;

        // A lone number such as "5" is a constant curve; after a wrap word it is refused, because
        // ReadKey needs a colon.
        if (words.Length == 1 && Number(words[0], out var constant))
            return AnimationCurve.Constant(constant);

        var keys = new CurveKey[words.Length - first];
        for (var i = 0; i < keys.Length; i++)
        {
            // Times must strictly increase, which also keeps Rise from dividing by zero.
            if (!ReadKey(words[first + i], out keys[i]) || (i > 0 && keys[i].Time <= keys[i - 1].Time))
                return null;
        }

        FillSlopes(keys);
        return new AnimationCurve(keys, wrap);
    }

    public static string Write(AnimationCurve curve)
    {
        var keys = curve.Keys.ToArray().Select(static key => float.IsInfinity(key.OutSlope)
            ? string.Create(CultureInfo.InvariantCulture, $"{key.Time}:{key.Value}:{key.InSlope}/hold")
            : string.Create(CultureInfo.InvariantCulture, $"{key.Time}:{key.Value}:{key.InSlope}/{key.OutSlope}"));
        var wrap = curve.Wrap == CurveWrap.Clamp ? "" : curve.Wrap.ToString().ToLowerInvariant() + " ";
        return wrap + string.Join(' ', keys);
    }

    private static bool ReadKey(string word, out CurveKey key)
    {
        key = default;
        var parts = word.Split(':');
        if (parts.Length is < 2 or > 3 || !Number(parts[0], out var time) || !Number(parts[1], out var value))
            return false;

        var slopes = parts.Length == 3 ? parts[2].Split('/') : ["smooth"];
        // With a single slope, both indexes reach the same part, so "0:0:2" arrives and leaves
        // with 2.
        if (slopes.Length > 2 || !Slope(slopes[0], out var arriving) || !Slope(slopes[^1], out var leaving))
            return false;

        // "hold" concerns the curve after the key, not how the curve reaches the key.
        if (float.IsPositiveInfinity(arriving))
            arriving = 0;

        key = new CurveKey(time, value, arriving, leaving);
        return true;
    }

    private static bool Slope(string word, out float slope)
    {
        slope = word switch { "smooth" => Smooth, "linear" => Straight, "flat" => 0, "hold" => float.PositiveInfinity, _ => 1 };
        // 1 means that no word matched, since none of them stands for it. The text "1" also comes
        // here and parses to 1.
        return slope != 1 || Number(word, out slope);
    }

    private static void FillSlopes(CurveKey[] keys)
    {
        var wanted = (CurveKey[])keys.Clone();
        for (var i = 0; i < keys.Length; i++)
        {
            var before = Rise(keys, i - 1, i);
            var after = Rise(keys, i, i + 1);
            // An inner key takes the slope of the line between its neighbours: in "0:0 0.3:1.2
            // 1:1" the middle one gets (1 - 0) / (1 - 0) = 1. End keys use their only segment,
            // here 1.2 / 0.3 = 4 for the first.
            var smooth = i == 0 ? after : i == keys.Length - 1 ? before : Rise(keys, i - 1, i + 1);
            keys[i] = keys[i] with
            {
                InSlope = Fill(wanted[i].InSlope, smooth, before),
                OutSlope = Fill(wanted[i].OutSlope, smooth, after),
            };
        }
    }

    private static float Fill(float slope, float smooth, float straight) =>
        float.IsNaN(slope) ? smooth : float.IsNegativeInfinity(slope) ? straight : slope;

    /// <summary>
    /// A missing neighbour gives 0, so a single key becomes flat.
    /// </summary>
    private static float Rise(CurveKey[] keys, int from, int to) =>
        from < 0 || to >= keys.Length ? 0 : (keys[to].Value - keys[from].Value) / (keys[to].Time - keys[from].Time);

    private static bool Number(string word, out float number) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
