/*
 * Stores the settings for lights on particles; it creates and moves no light itself, so the code
 * that reads them has to apply the limits and switches.
 */
namespace Engine.Particles;

/// <summary>Gives some particles a light.</summary>
public sealed partial class LightsModule : ParticleModule
{
    [Field] public bool AlphaAffectsIntensity { get; set; } = true;
    [Field] public MinMaxCurve Intensity { get; set; } = 1;
    public float IntensityMultiplier { get => Intensity.Scalar; set => Intensity = Intensity.WithScalar(value); }
    /// <summary>
    /// Null until content or code assigns a light, so readers have to handle its absence.
    /// </summary>
    [Field] public PointLight? Light { get; set; }
    [Field] public int MaxLights { get; set; } = 20;
    [Field] public MinMaxCurve Range { get; set; } = 1;
    public float RangeMultiplier { get => Range.Scalar; set => Range = Range.WithScalar(value); }

    /// <summary>The share of the particles that have a light.</summary>
    [Field] public float Ratio { get; set; }
    [Field] public bool SizeAffectsRange { get; set; } = true;
    [Field] public bool UseParticleColor { get; set; } = true;
    [Field] public bool UseRandomDistribution { get; set; } = true;
}
