/*
 * Holds a constant, a range of constants, a curve or a range of curves in one value, and Mode
 * decides which fields count. Evaluate takes a time for the curves and a blend for the ranges; the
 * blend defaults to 1, which picks the maximum. TryParse splits off a factor, then treats text
 * with a colon as curves and other text as one or two constants.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine.Particles;

/// <summary>A number that may change over time and may differ from one particle to the next.</summary>
/// <remarks>Written "2", "1 3" for a random number between both, "0:0 1:2" for a curve, "0:0 1:1 | 0:1 1:2" for something between two curves; "3 * 0:0 1:1" multiplies curves.</remarks>
public readonly record struct MinMaxCurve : IParsable<MinMaxCurve>
{
    /// <summary>
    /// Mode stays at its zero value, Constant. Minimum and maximum are both set, so a later change
    /// of Mode to TwoConstants still yields the same number.
    /// </summary>
    public MinMaxCurve(float constant) => (ConstantMin, ConstantMax, CurveMultiplier) = (constant, constant, 1);

    public MinMaxCurve(float min, float max)
    {
        Mode = MinMaxCurveMode.TwoConstants;
        (ConstantMin, ConstantMax, CurveMultiplier) = (min, max, 1);
    }

    /// <summary>
    /// A single curve is kept in CurveMax, where Evaluate looks for it, and CurveMin stays null.
    /// </summary>
    public MinMaxCurve(float multiplier, AnimationCurve curve) =>
        (Mode, CurveMultiplier, CurveMax) = (MinMaxCurveMode.Curve, multiplier, curve);

    /// <summary>
    /// The multiplier applies after blending: with curves at 1 and 3, a blend of 0.5 and a
    /// multiplier of 2, the result is 4.
    /// </summary>
    public MinMaxCurve(float multiplier, AnimationCurve min, AnimationCurve max) =>
        (Mode, CurveMultiplier, CurveMin, CurveMax) = (MinMaxCurveMode.TwoCurves, multiplier, min, max);

    public MinMaxCurveMode Mode { get; init; }
    /// <summary>
    /// Used by the curve modes only; constants ignore it when evaluated.
    /// </summary>
    public float CurveMultiplier { get; init; }
    public AnimationCurve? CurveMin { get; init; }
    public AnimationCurve? CurveMax { get; init; }
    public float ConstantMin { get; init; }
    public float ConstantMax { get; init; }

    /// <summary>
    /// Reads the maximum, so for two constants it gives the upper one, just as Evaluate does
    /// without a blend.
    /// </summary>
    public float Constant => ConstantMax;
    public AnimationCurve? Curve => CurveMax;

    /// <summary>Whether the result depends on the blend factor.</summary>
    public bool IsRandom => Mode is MinMaxCurveMode.TwoCurves or MinMaxCurveMode.TwoConstants;

    /// <summary>The value as a single number: the largest constant or the curves' multiplier.</summary>
    public float Scalar => Mode is MinMaxCurveMode.Constant or MinMaxCurveMode.TwoConstants ? ConstantMax : CurveMultiplier;

    /// <summary>The same value scaled to another size; two constants keep their ratio.</summary>
    public MinMaxCurve WithScalar(float scalar) => Mode switch
    {
        MinMaxCurveMode.Constant => this with { ConstantMin = scalar, ConstantMax = scalar },
        MinMaxCurveMode.TwoConstants => this with { ConstantMin = ConstantMax == 0 ? ConstantMin : ConstantMin * (scalar / ConstantMax), ConstantMax = scalar },
        _ => this with { CurveMultiplier = scalar },
    };

    /// <param name="time">Normalised time from 0 to 1.</param>
    /// <param name="blend">The place between the two constants or curves, from 0 to 1.</param>
    public float Evaluate(float time, float blend = 1) => Mode switch
    {
        MinMaxCurveMode.Constant => ConstantMax,
        MinMaxCurveMode.TwoConstants => ConstantMin + (ConstantMax - ConstantMin) * blend,
        MinMaxCurveMode.Curve => At(CurveMax, time) * CurveMultiplier,
        _ => float.Lerp(At(CurveMin, time), At(CurveMax, time), blend) * CurveMultiplier,
    };

    /// <summary>
    /// TryParseConstants also relies on this conversion to turn its first number into a value.
    /// </summary>
    public static implicit operator MinMaxCurve(float constant) => new(constant);

    /// <summary>
    /// Null text fails like any other unreadable text, with a FormatException.
    /// </summary>
    public static MinMaxCurve Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var curve) ? curve : throw new FormatException($"\"{text}\" is neither a number, two numbers such as 1 3, nor a curve such as 0:0 1:2.");

    /// <summary>
    /// For "3 * 0:0 1:1", the factor is 3 and the rest "0:0 1:1" becomes one curve. Null is read as
    /// empty text, which is no number and therefore fails.
    /// </summary>
    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out MinMaxCurve value)
    {
        value = default;
        var factor = 1f;
        var rest = text ?? "";
        var star = rest.IndexOf('*');
        if (star >= 0 && !Number(rest.AsSpan(0, star), out factor))
            return false;

        // Without a star the index is -1, so this keeps the text from 0 on.
        rest = rest[(star + 1)..].Trim();
        // The colon marks a curve; a factor in front of plain constants is refused.
        if (!rest.Contains(':'))
            return star < 0 && TryParseConstants(rest, out value);

        var halves = rest.Split('|');
        // The half before the bar becomes the minimum, the one after it the maximum; a second bar
        // is an error.
        if (halves.Length > 2 || !AnimationCurve.TryParse(halves[0], provider, out var first))
            return false;

        if (halves.Length == 1)
            value = new MinMaxCurve(factor, first);
        else if (AnimationCurve.TryParse(halves[1], provider, out var second))
            value = new MinMaxCurve(factor, first, second);
        else
            return false;

        return true;
    }

    /// <summary>
    /// Splits at the first space, so "1 3" becomes a range, while "1 2 3" fails because "2 3" is
    /// not one number.
    /// </summary>
    private static bool TryParseConstants(string text, out MinMaxCurve value)
    {
        value = default;
        var space = text.IndexOf(' ');
        if (!Number(space < 0 ? text : text.AsSpan(0, space), out var first))
            return false;

        // This constant is already the result if no second number follows.
        value = first;
        if (space < 0)
            return true;

        if (!Number(text.AsSpan(space + 1), out var second))
            return false;

        value = new MinMaxCurve(first, second);
        return true;
    }

    /// <summary>
    /// A missing curve counts as 0, so a range without a minimum curve blends up from 0.
    /// </summary>
    private static float At(AnimationCurve? curve, float time) => curve?.Evaluate(time) ?? 0;

    /// <summary>
    /// Ignores the caller's provider, so a point is the decimal separator in every culture;
    /// infinity and NaN are refused.
    /// </summary>
    private static bool Number(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
