/*
 * Changes the look of lights, models and trails in step with an effect. The base class calls Apply
 * with the progress on each frame while the timeline runs, and Rest on each frame while it does
 * not, so both must bear repetition. Lights, trails and particle systems are looked up on the
 * object at each call, and nothing happens if they are missing. The recoloured model is found
 * once, at the start.
 */
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Animals;

namespace Game.Match.Effects;

/// <summary>Animates the colour of the light on its object.</summary>
public sealed partial class GTMParticleLight : GTMModifier
{
    [Field] private Gradient _colorOverLife = new(Color.White, Color.White);

    protected override void Apply(GTMMain timeline, float progress)
    {
        if (TryGetComponent<PointLight>(out var light))
            light.Color = _colorOverLife.Evaluate(progress);
    }
}

/// <summary>Animates the colour of a model, by default that of the animal on which the effect plays.</summary>
public sealed partial class GTMRecolorMaterial : GTMModifier
{
    [Field] private Renderer? _recolorMesh;
    [Field] private string _propName = "_MixColor";
    [Field] private float _speedMultiplier = 1;
    [Field] private MinMaxGradient _gradient = Color.White;
    [Field] private Color _defaultColor = Color.Clear;

    /// <summary>
    /// True while no colour of the effect is on the model. It starts as true, so the default colour
    /// is not painted before the effect has first run.
    /// </summary>
    private bool _reseted = true;

    protected override void Start()
    {
        // Finds the timeline, without which Apply would never be called.
        base.Start();
        // A model assigned in the field takes precedence over the animal's.
        if (!_recolorMesh.Exists() && GetComponentInParent<CharacterRenderer>() is { } animal)
            _recolorMesh = animal.GetComponentInChildren<SkinnedMeshRenderer>();
    }

    /// <summary>
    /// Updates stop while the component is disabled, so the effect's colour would otherwise remain
    /// on the model.
    /// </summary>
    protected override void OnDisable() => Rest();

    protected override void Apply(GTMMain timeline, float progress)
    {
        _reseted = false;
        var share = progress * _speedMultiplier;
        // Only the fraction counts, so the gradient repeats. With a multiplier of 2, progress 0.75
        // gives 1.5 and reads the gradient at 0.5. A whole number reads it at 0.
        Paint(_gradient.Evaluate(share - MathF.Floor(share)));
    }

    protected override void Rest()
    {
        if (_reseted)
            return;

        _reseted = true;
        Paint(_defaultColor);
    }

    private void Paint(Color color)
    {
        if (!_recolorMesh.Exists())
            return;

        foreach (var material in _recolorMesh.Materials)
            material.SetColor(_propName, color);
    }
}

/// <summary>Hides a trail until its effect has ended.</summary>
public sealed partial class GTMTrailParticleController : GTMModifier
{
    protected override void Apply(GTMMain timeline, float progress) => SetLength(0);

    protected override void Rest()
    {
        // The trail gets the lifetime that a particle would have, scaled by the size curve at the
        // present progress: 2 seconds at size 0.5 give 1 second.
        if (TryGetComponent<ParticleSystem>(out var effect) && TryGetComponent<GTMMain>(out var timeline))
            SetLength(effect.Main.StartLifetime.Constant * effect.SizeOverLifetime.Size.Evaluate(timeline.Refresh()));
    }

    private void SetLength(float seconds)
    {
        if (TryGetComponent<TrailRenderer>(out var trail))
            trail.Time = seconds;
    }
}

/// <summary>Tints a trail with a colour that changes during an effect.</summary>
public sealed partial class GTMTrailRecolor : GTMModifier
{
    [Field] private Gradient _colorOverLife = new(Color.White, Color.White);

    private Gradient? _own;

    protected override void Apply(GTMMain timeline, float progress)
    {
        if (!TryGetComponent<TrailRenderer>(out var trail))
            return;

        // Keeps the trail's own colours from before the first tint. The trail's gradient is
        // overwritten below, so reading it again would multiply the tints frame after frame.
        _own ??= trail.ColorGradient;
        var tint = _colorOverLife.Evaluate(timeline.Time);
        trail.ColorGradient = new Gradient(_own.Evaluate(0) * tint, _own.Evaluate(1) * tint);
    }
}

/// <summary>Restarts an effect when it has ended.</summary>
public sealed partial class GTMLooper : GTMModifier
{
    protected override void Apply(GTMMain timeline, float progress)
    {
    }

    /// <summary>
    /// Restarting belongs here because the base class calls this once the timeline no longer runs.
    /// Progress below 1 means that the effect has not reached its end, for example because it has
    /// not begun or was stopped early, and then it is not restarted.
    /// </summary>
    protected override void Rest()
    {
        if (!TryGetComponent<GTMMain>(out var timeline) || !timeline.Play || timeline.Progress < 1 || !TryGetComponent<ParticleSystem>(out var effect))
            return;

        effect.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        effect.Play();
    }
}
