/*
 * Switches the start colour and the colour over the lifetime of the particle system on the same
 * object between two sets. Store has to run first, because Recolor and Restore both work from the
 * stored pair and do nothing without it. Recolor maps the stored colours, not the current ones, so
 * repeating it gives no drift.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Previews a palette on an effect, and can restore the effect's own colours.</summary>
public sealed partial class TPGParticleSystem : Component
{
    [Field] private TPGMain _main = null!;

    /// <summary>
    /// Null until Store has run, which also tells whether _colorOverLife holds a real value.
    /// </summary>
    private MinMaxGradient? _startColor;
    private MinMaxGradient _colorOverLife;

    [Handler]
    public void Store()
    {
        var system = GetComponent<ParticleSystem>()!;
        (_startColor, _colorOverLife) = (system.Main.StartColor, system.ColorOverLifetime.Color);
    }

    [Handler]
    public void Recolor()
    {
        if (_startColor is { } own)
            Paint(InPalette(own), InPalette(_colorOverLife));
    }

    [Handler]
    public void Restore()
    {
        if (_startColor is { } own)
            Paint(own, _colorOverLife);
    }

    private void Paint(MinMaxGradient startColor, MinMaxGradient colorOverLife)
    {
        var system = GetComponent<ParticleSystem>()!;
        system.Main.StartColor = startColor;

        // A plain colour over the lifetime only fades the effect, so it stays.
        if (colorOverLife.Mode is MinMaxGradientMode.Gradient or MinMaxGradientMode.TwoGradients)
            system.ColorOverLifetime.Color = colorOverLife;
    }

    /// <summary>
    /// The copy keeps the mode, and a gradient that is null stays null.
    /// </summary>
    private MinMaxGradient InPalette(MinMaxGradient colors) => colors with
    {
        ColorMin = _main.PickByGreyscale(colors.ColorMin),
        ColorMax = _main.PickByGreyscale(colors.ColorMax),
        GradientMin = colors.GradientMin == null ? null : _main.PickByGreyscale(colors.GradientMin),
        GradientMax = colors.GradientMax == null ? null : _main.PickByGreyscale(colors.GradientMax),
    };
}
