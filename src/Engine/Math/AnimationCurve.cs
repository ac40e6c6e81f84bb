using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A value over time through keys, joined by cubic Hermite pieces. It never changes; make a new one instead.</summary>
/// <remarks>
/// Written "0:0 0.3:1.2 1:1". A key may end in its slope ("0:0:2"), in both slopes ("0:0:1/3"), in "flat", "linear" or "hold";
/// without any of these it is smooth. The words "loop" or "pingpong" may come first.
/// </remarks>
public sealed class AnimationCurve : IParsable<AnimationCurve>
{
    private readonly CurveKey[] _keys;

    public AnimationCurve(ReadOnlySpan<CurveKey> keys, CurveWrap wrap = CurveWrap.Clamp)
    {
        _keys = keys.ToArray();
        Array.Sort(_keys, static (a, b) => a.Time.CompareTo(b.Time));
        Wrap = wrap;
    }

    public static AnimationCurve One { get; } = Constant(1);
    public static AnimationCurve Rising { get; } = Linear(0, 0, 1, 1);

    public ReadOnlySpan<CurveKey> Keys => _keys;
    public CurveWrap Wrap { get; }

    /// <summary>The time of the last key.</summary>
    public float Length => _keys.Length == 0 ? 0 : _keys[^1].Time;

    public static AnimationCurve Constant(float value) => new([new CurveKey(0, value)]);

    public static AnimationCurve Linear(float startTime, float startValue, float endTime, float endValue)
    {
        var slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
        return new AnimationCurve([new CurveKey(startTime, startValue, slope, slope), new CurveKey(endTime, endValue, slope, slope)]);
    }

    /// <summary>A curve from one value to another whose slope is 0 at both ends.</summary>
    public static AnimationCurve EaseInOut(float startTime, float startValue, float endTime, float endValue) =>
        new([new CurveKey(startTime, startValue), new CurveKey(endTime, endValue)]);

    public float Evaluate(float time)
    {
        var keys = _keys;
        if (keys.Length == 0)
            return 0;

        time = WrapTime(time);
        if (time <= keys[0].Time)
            return keys[0].Value;

        if (time >= keys[^1].Time)
            return keys[^1].Value;

        var next = 1;
        while (keys[next].Time <= time)
            next++;

        return Between(keys[next - 1], keys[next], time);
    }

    private static float Between(in CurveKey from, in CurveKey to, float time)
    {
        if (float.IsInfinity(from.OutSlope) || float.IsInfinity(to.InSlope))
            return from.Value;

        var length = to.Time - from.Time;
        var t = (time - from.Time) / length;
        var t2 = t * t;
        var t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from.Value
            + (t3 - 2 * t2 + t) * length * from.OutSlope
            + (3 * t2 - 2 * t3) * to.Value
            + (t3 - t2) * length * to.InSlope;
    }

    private float WrapTime(float time)
    {
        var first = _keys[0].Time;
        var length = _keys[^1].Time - first;
        if (Wrap == CurveWrap.Clamp || length <= 0 || (time >= first && time <= first + length))
            return time;

        var laps = (time - first) / length;
        var part = laps - MathF.Floor(laps);
        if (Wrap == CurveWrap.PingPong && ((long)MathF.Floor(laps) & 1) != 0)
            part = 1 - part;

        return first + part * length;
    }

    public static AnimationCurve Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var curve) ? curve : throw new FormatException($"\"{text}\" is no curve such as 0:0 0.5:1 1:0.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, [MaybeNullWhen(false)] out AnimationCurve curve) =>
        (curve = CurveText.Read(text)) != null;

    public override string ToString() => CurveText.Write(this);
}
