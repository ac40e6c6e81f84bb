/*
 * Records a particle system's colours and alpha keys when constructed, and computes each later
 * fade from that record, so that repeated fades do not multiply up. UpdateOpacity leads to
 * Refresh, which recolours the start colour, the live particles, the colour over lifetime and the
 * trails, then switches the object on or off. Construct it before anything else fades the system,
 * because the colours found then count as full opacity. After Disable, both UpdateOpacity and
 * ResetOpacity do nothing.
 */
using Engine.Particles;
using Game.Platform.Logs;

namespace Game.Match.Effects;

/// <summary>Fades a particle system, including live particles, relative to its original colours.</summary>
public sealed class ParticleOpacityState
{
    private readonly MinMaxGradient _originalStartColor;
    private readonly float _originalOpacity;
    private readonly Gradient.AlphaKey[] _originalGradientAlphaKeys;
    private readonly Gradient.AlphaKey[] _updatedGradientAlphaKeys;
    private readonly Gradient.AlphaKey[] _originalTrailGradientAlphaKeys;
    private readonly Gradient.AlphaKey[] _updatedTrailGradientAlphaKeys;
    private readonly (float Min, float Max) _originalTrailOpacity;
    private readonly bool _originalEnabledState;
    private readonly bool _cantBeDisabled;
    private bool _enabled = true;
    /// <summary>
    /// NaN differs from every number, so the first call of Refresh always applies its factor.
    /// </summary>
    private float _opacity = float.NaN;
    /// <summary>
    /// Buffer for live particles, kept between fades and replaced only when it is too short.
    /// </summary>
    private Particle[] _particlesEmitted = [];

    /// <param name="particle">The system in its original colours.</param>
    /// <param name="cantBeDisabled">Whether to keep the particle system's object active even while it is invisible.</param>
    public ParticleOpacityState(ParticleSystem particle, bool cantBeDisabled = false)
    {
        Particle = particle;
        _cantBeDisabled = cantBeDisabled;
        _originalStartColor = particle.Main.StartColor;
        // A gradient has no single alpha, so its highest key stands for the opacity that live
        // particles are scaled from.
        _originalOpacity = _originalStartColor.Gradient is { } colors ? colors.Alphas.ToArray().Max(static key => key.Alpha) : _originalStartColor.Color.A;
        _originalEnabledState = particle.SceneObject.ActiveSelf;
        _originalGradientAlphaKeys = AlphasOf(particle.ColorOverLifetime.Color);
        _updatedGradientAlphaKeys = new Gradient.AlphaKey[_originalGradientAlphaKeys.Length];
        _originalTrailGradientAlphaKeys = AlphasOf(particle.Trails.ColorOverLifetime);
        _originalTrailOpacity = (particle.Trails.ColorOverLifetime.ColorMin.A, particle.Trails.ColorOverLifetime.ColorMax.A);
        _updatedTrailGradientAlphaKeys = new Gradient.AlphaKey[_originalTrailGradientAlphaKeys.Length];
    }

    public ParticleSystem Particle { get; }

    /// <summary>Stops changing the system from now on.</summary>
    public void Disable() => _enabled = false;

    public void UpdateOpacity(float opacity01)
    {
        if (!_enabled)
            return;

        if (Particle.Exists())
            Refresh(opacity01);
        else
            LogUtils.LogError("Particle can't null");
    }

    /// <summary>Restores the system's original colours.</summary>
    public void ResetOpacity()
    {
        if (!_enabled || !Particle.Exists())
            return;

        // A factor of 1 restores whatever is scaled from the record. The trails' two plain colours
        // are different: RefreshColors writes the factor itself as their alpha, so their recorded
        // alphas must be put back afterwards.
        Refresh(1);
        var trails = Particle.Trails;
        var color = trails.ColorOverLifetime;
        trails.ColorOverLifetime = color with
        {
            ColorMin = color.ColorMin with { A = _originalTrailOpacity.Min },
            ColorMax = color.ColorMax with { A = _originalTrailOpacity.Max },
        };
    }

    private void Refresh(float factor)
    {
        // Rewriting every live particle is costly, so an unchanged factor skips it. Particles born
        // in the meantime take the start colour, which is already faded.
        if (factor != _opacity)
        {
            _opacity = factor;
            RefreshStartColor(factor);
            RefreshColors(factor);
        }

        // Runs even for an unchanged factor, so the active state is set again on each call. An
        // object that was inactive at construction stays inactive at any opacity.
        Particle.SceneObject.SetActive(_originalEnabledState && (_cantBeDisabled || factor != 0));
    }

    private void RefreshStartColor(float factor)
    {
        Particle.Main.StartColor = FadeStartColor(factor);
        if (_particlesEmitted.Length < Particle.ParticleCount)
            _particlesEmitted = new Particle[Particle.ParticleCount];

        // The buffer may be longer than the number of live particles, so only the part just filled
        // is changed and written back.
        var live = _particlesEmitted.AsSpan(0, Particle.GetParticles(_particlesEmitted));
        // With an original opacity of 0.8 and a factor of 0.5, the alpha is 0.4 * 255 = 102. All
        // live particles get this same value.
        var alpha = (byte)MathF.Round(Math.Clamp(_originalOpacity * factor, 0, 1) * byte.MaxValue);
        foreach (ref var particle in live)
            particle.StartColor = particle.StartColor with { A = alpha };

        Particle.SetParticles(live);
    }

    /// <summary>Fades both colours and both gradients, so that effects with random colours keep them.</summary>
    private MinMaxGradient FadeStartColor(float factor)
    {
        var color = _originalStartColor;
        return color with
        {
            ColorMin = color.ColorMin with { A = color.ColorMin.A * factor },
            ColorMax = color.ColorMax with { A = color.ColorMax.A * factor },
            GradientMin = Fade(color.GradientMin, factor),
            GradientMax = Fade(color.GradientMax, factor),
        };
    }

    private void RefreshColors(float factor)
    {
        if (_originalGradientAlphaKeys.Length == 0)
            return;

        var colors = Particle.ColorOverLifetime;
        if (colors.Enabled)
            colors.Color = colors.Color with { GradientMax = Fade(colors.Color.Gradient, _originalGradientAlphaKeys, _updatedGradientAlphaKeys, factor) };

        var trails = Particle.Trails;
        if (!trails.Enabled)
            return;

        var color = trails.ColorOverLifetime;
        trails.ColorOverLifetime = color with
        {
            GradientMax = Fade(color.Gradient, _originalTrailGradientAlphaKeys, _updatedTrailGradientAlphaKeys, factor),
            ColorMin = color.ColorMin with { A = factor },
            ColorMax = color.ColorMax with { A = factor },
        };
    }

    /// <summary>
    /// Scales the keys of the gradient it is given, so callers must pass a recorded one, not one
    /// that is already faded.
    /// </summary>
    private static Gradient? Fade(Gradient? gradient, float factor) =>
        gradient == null ? null : new Gradient(gradient.Colors, [.. gradient.Alphas.ToArray().Select(key => key with { Alpha = key.Alpha * factor })], gradient.Steps);

    /// <summary>
    /// Takes the colours from the present gradient but the alphas from the recorded keys. For a key
    /// of 0.8, the factors 0.5 and then 0.25 give 0.4 and then 0.2, not 0.1. Both arrays must have
    /// the same length, as the constructor ensures.
    /// </summary>
    private static Gradient? Fade(Gradient? gradient, Gradient.AlphaKey[] original, Gradient.AlphaKey[] updated, float factor)
    {
        if (gradient == null || original.Length == 0)
            return gradient;

        for (var i = 0; i < original.Length; i++)
            updated[i] = original[i] with { Alpha = original[i].Alpha * factor };

        return new Gradient(gradient.Colors, updated, gradient.Steps);
    }

    /// <summary>
    /// Without a gradient the result is empty, which makes Fade return its gradient unchanged.
    /// </summary>
    private static Gradient.AlphaKey[] AlphasOf(MinMaxGradient color) => color.Gradient is { } gradient ? gradient.Alphas.ToArray() : [];
}
