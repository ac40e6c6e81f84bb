/*
 * Holds one colour, two colours, one gradient or two gradients in one value, and Mode decides
 * which fields Evaluate reads. Time moves along gradients and the blend picks between the two
 * ends, except in RandomColor mode, where the blend itself is the position in the gradient.
 * TryParse tells gradients from plain colours by the colon.
 */
using System.Diagnostics.CodeAnalysis;

namespace Engine.Particles;

/// <summary>A colour that may change over time and may differ from one particle to the next.</summary>
/// <remarks>Written "#f80", "#f80 #ff0" for something between two colours, "0:#f80 1:#fff0" for a gradient, two gradients with ";" between them, "random 0:#f00 1:#00f" for any colour of a gradient.</remarks>
public readonly record struct MinMaxGradient : IParsable<MinMaxGradient>
{
    /// <summary>
    /// The space belongs to the word, so cutting off its length leaves the bare gradient.
    /// </summary>
    private const string RandomWord = "random ";

    /// <summary>
    /// Mode stays at its zero value, Color.
    /// </summary>
    public MinMaxGradient(Color color) => (ColorMin, ColorMax) = (color, color);
    public MinMaxGradient(Color min, Color max) => (Mode, ColorMin, ColorMax) = (MinMaxGradientMode.TwoColors, min, max);
    /// <summary>
    /// A single gradient is kept in GradientMax, which RandomColor mode reads as well.
    /// </summary>
    public MinMaxGradient(Gradient gradient) => (Mode, GradientMax) = (MinMaxGradientMode.Gradient, gradient);
    public MinMaxGradient(Gradient min, Gradient max) => (Mode, GradientMin, GradientMax) = (MinMaxGradientMode.TwoGradients, min, max);

    /// <summary>
    /// IsRandom compares this by order, so modes that use the blend must stay at TwoColors or after
    /// it in the enum.
    /// </summary>
    public MinMaxGradientMode Mode { get; init; }
    public Gradient? GradientMin { get; init; }
    public Gradient? GradientMax { get; init; }
    public Color ColorMin { get; init; }
    public Color ColorMax { get; init; }

    /// <summary>
    /// Gives the second of two colours, the one Evaluate returns at a blend of 1.
    /// </summary>
    public Color Color => ColorMax;
    public Gradient? Gradient => GradientMax;

    /// <summary>Whether the result depends on the blend factor.</summary>
    public bool IsRandom => Mode >= MinMaxGradientMode.TwoColors;

    /// <param name="time">Normalised time from 0 to 1.</param>
    /// <param name="blend">The place between the two colours or gradients, from 0 to 1.</param>
    public Color Evaluate(float time, float blend = 1) => Mode switch
    {
        MinMaxGradientMode.Color => ColorMax,
        MinMaxGradientMode.TwoColors => Color.Lerp(ColorMin, ColorMax, blend),
        MinMaxGradientMode.Gradient => At(GradientMax, time),
        MinMaxGradientMode.TwoGradients => Color.Lerp(At(GradientMin, time), At(GradientMax, time), blend),
        _ => At(GradientMax, blend),
    };

    public static implicit operator MinMaxGradient(Color color) => new(color);
    public static implicit operator MinMaxGradient(Gradient gradient) => new(gradient);

    /// <summary>
    /// Throws a FormatException for null as well, which TryParse treats as empty text.
    /// </summary>
    public static MinMaxGradient Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var gradient) ? gradient : throw new FormatException($"\"{text}\" is neither a colour such as #ff8800, two colours, nor a gradient such as 0:#f80 1:#fff.");

    /// <summary>
    /// "0:#f80 1:#fff0" becomes one gradient, a ";" adds a second, and "random " in front switches
    /// a single gradient to RandomColor.
    /// </summary>
    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out MinMaxGradient value)
    {
        value = default;
        // Needed before the split at the first space, since a leading space would leave the first
        // colour empty.
        text = (text ?? "").Trim();
        if (!text.Contains(':'))
            return TryParseColors(text, out value);

        // The word is matched with exact case, and only in text with a colon; "random" before
        // plain colours is not looked for.
        var isRandom = text.StartsWith(RandomWord, StringComparison.Ordinal);
        var halves = (isRandom ? text[RandomWord.Length..] : text).Split(';');
        // One gradient is the limit after "random", because its blend already serves as the
        // position and cannot also choose between two.
        if (halves.Length > (isRandom ? 1 : 2) || !Gradient.TryParse(halves[0], provider, out var first))
            return false;

        // The constructor sets Gradient mode first, and the initialiser then overrides it.
        if (halves.Length == 1)
            value = new MinMaxGradient(first) { Mode = isRandom ? MinMaxGradientMode.RandomColor : MinMaxGradientMode.Gradient };
        else if (Gradient.TryParse(halves[1], provider, out var second))
            value = new MinMaxGradient(first, second);
        else
            return false;

        return true;
    }

    /// <summary>
    /// Splits at the first space: "#f80 #ff0" gives minimum and maximum, while a lone colour goes
    /// through the implicit conversion.
    /// </summary>
    private static bool TryParseColors(string text, out MinMaxGradient value)
    {
        value = default;
        var space = text.IndexOf(' ');
        if (!Color.TryParse(space < 0 ? text : text.AsSpan(0, space), out var first))
            return false;

        value = first;
        if (space < 0)
            return true;

        if (!Color.TryParse(text.AsSpan(space + 1), out var second))
            return false;

        value = new MinMaxGradient(first, second);
        return true;
    }

    /// <summary>
    /// A missing gradient counts as white, which leaves a colour unchanged when multiplied with it,
    /// as the ribbons do.
    /// </summary>
    private static Color At(Gradient? gradient, float time) => gradient?.Evaluate(time) ?? Color.White;
}
