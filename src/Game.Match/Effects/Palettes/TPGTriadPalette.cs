/*
 * Derives a set of matching colours by turning the hue of the main colour, then spreads each of
 * the four colours into a gradient of five shades. ResetPalette does all the work: ToHsv splits
 * the colour, FromHsv builds the turned ones, and ShadesOf calls Vary once for each shade. It runs
 * on Awake, and has to run again after the palette changes. Until the first run the gradients are
 * null.
 */
namespace Game.Match.Effects;

/// <summary>Computes colours that match a main colour: its complement, a neighbour on each side, and shades of all four.</summary>
public sealed partial class TPGTriadPalette : Component
{
    private const int Shades = 5;

    [Field] private TPGPalette _palette = new();

    public Color CompColor { get; private set; }
    public Color ColorA { get; private set; }
    public Color ColorB { get; private set; }
    public Gradient MainColors { get; private set; } = null!;
    public Gradient ComplementaryColors { get; private set; } = null!;
    public Gradient AltColorsA { get; private set; } = null!;
    public Gradient AltColorsB { get; private set; } = null!;

    [Handler]
    public void ResetPalette()
    {
        // Hues are fractions of a full turn, so an angle of 30 becomes 30 / 360 = 0.083.
        var turn = Math.Clamp(_palette.Angle, 0, 360) / 360;
        var (hue, saturation, value) = ToHsv(_palette.MainColor);
        CompColor = FromHsv(hue + 0.5f, saturation, value);
        ColorA = FromHsv(hue + turn, saturation, value);
        ColorB = FromHsv(hue - turn, saturation, value);
        MainColors = ShadesOf(_palette.MainColor);
        ComplementaryColors = ShadesOf(CompColor);
        AltColorsA = ShadesOf(ColorA);
        AltColorsB = ShadesOf(ColorB);
    }

    protected override void Awake() => ResetPalette();

    private Gradient ShadesOf(Color color)
    {
        var keys = new Gradient.ColorKey[Shades];
        // The steps run from -2 to 2, so the third key, at 0.4, keeps the brightness and
        // saturation of the colour itself.
        for (var i = 0; i < Shades; i++)
            keys[i] = new Gradient.ColorKey(i / (float)Shades, Vary(color, i - Shades / 2));

        return new Gradient(keys, [new Gradient.AlphaKey(0, 1)], steps: true);
    }

    /// <summary>The saturation of shades moves towards 0.5 with their distance from the colour.</summary>
    private Color Vary(Color color, int steps)
    {
        var (hue, saturation, value) = ToHsv(color);
        var away = Math.Abs(steps) * _palette.SaturationRange;
        // The clamp stops at 0.5 instead of crossing it: 0.8 with two steps of 0.2 would be 0.4,
        // and becomes 0.5.
        saturation = saturation >= 0.5f ? Math.Clamp(saturation - away, 0.5f, 1) : Math.Clamp(saturation + away, 0, 0.5f);
        return FromHsv(hue, saturation, Math.Clamp(value + steps * _palette.ValueRange, 0, 1));
    }

    private static (float Hue, float Saturation, float Value) ToHsv(Color color)
    {
        var (high, low) = (MathF.Max(color.R, MathF.Max(color.G, color.B)), MathF.Min(color.R, MathF.Min(color.G, color.B)));
        var range = high - low;
        // Greys have no hue. Leaving here also avoids dividing by a range of zero, or by a high of
        // zero for black.
        if (range <= 0)
            return (0, 0, high);

        var hue = high == color.R ? (color.G - color.B) / range : high == color.G ? 2 + (color.B - color.R) / range : 4 + (color.R - color.G) / range;
        // Reds that lean to blue give a negative hue, which wraps: (1, 0, 0.5) gives -0.5 / 6, and
        // so 0.917.
        return (hue / 6 - MathF.Floor(hue / 6), range / high, high);
    }

    private static Color FromHsv(float hue, float saturation, float value)
    {
        return new Color(Channel(5), Channel(3), Channel(1));

        float Channel(int offset)
        {
            // Wraps the hue first, since callers pass sums such as hue + 0.5 that can leave the
            // range 0 to 1.
            var place = (offset + (hue - MathF.Floor(hue)) * 6) % 6;
            return value - value * saturation * Math.Clamp(MathF.Min(place, 4 - place), 0, 1);
        }
    }
}
