using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Engine.Particles;

/// <summary>Particles that are emitted all at once, possibly several times.</summary>
/// <remarks>
/// Written "12", "0.2:12" to start after 0.2 seconds, "0.2:8 12" for a random count from 8 to 12, and "0.2:8 12 x3/0.1" to repeat it three
/// times, 0.1 seconds apart.
/// </remarks>
public readonly record struct Burst(float Time, MinMaxCurve Count, int RepeatCount = 1, float RepeatInterval = 0.01f) : IParsable<Burst>
{
    /// <summary>The probability that a burst is left out.</summary>
    public float InverseProbability { get; init; }

    /// <summary>The number of repeats after <paramref name="from"/> and up to <paramref name="to"/>; a repeat count of 0 never ends.</summary>
    internal int RepeatsBetween(float from, float to)
    {
        if (to < Time)
            return 0;

        var interval = MathF.Max(RepeatInterval, 0.0001f);
        var most = RepeatCount <= 0 ? int.MaxValue : RepeatCount;
        return Math.Min(Passed(to, interval), most) - Math.Min(from < Time ? 0 : Passed(from, interval), most);
    }

    private int Passed(float time, float interval) => (int)Math.Min((time - Time) / interval + 1, int.MaxValue / 2);

    public static Burst Parse(string text, IFormatProvider? provider = null) =>
        TryParse(text, provider, out var burst) ? burst : throw new FormatException($"\"{text}\" is no burst such as 12, or 0.2:12 for 12 particles after 0.2 seconds.");

    public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out Burst burst)
    {
        burst = default;
        text ??= "";
        var colon = text.IndexOf(':');
        var repeat = text.IndexOf('x');
        var time = 0f;
        if (colon >= 0 && !Number(text.AsSpan(0, colon), out time))
            return false;

        if (!MinMaxCurve.TryParse(text[(colon + 1)..(repeat < 0 ? text.Length : repeat)], provider, out var count))
            return false;

        burst = new Burst(time, count);
        if (repeat < 0)
            return true;

        var parts = text[(repeat + 1)..].Split('/');
        if (parts.Length != 2 || !int.TryParse(parts[0], CultureInfo.InvariantCulture, out var times) || !Number(parts[1], out var interval))
            return false;

        burst = burst with { RepeatCount = times, RepeatInterval = interval };
        return true;
    }

    private static bool Number(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
