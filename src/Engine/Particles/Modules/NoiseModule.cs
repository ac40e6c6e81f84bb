/*
 * Samples layered noise at each particle's position and uses it to move, turn and resize the
 * particle. Apply adds to the drifts and rotations, and ApplySize multiplies the sizes; both get
 * their noise from At, which sums the octaves, normalises the sum, remaps it and applies the
 * strength. As At reads the current position, moving particles between the two calls changes the
 * noise they get.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Moves particles with smooth turbulence.</summary>
public sealed partial class NoiseModule : ParticleModule
{
    /// <summary>Whether the strength is divided by the frequency, so that finer turbulence moves particles less far.</summary>
    [Field] public bool Damping { get; set; } = true;
    [Field] public float Frequency { get; set; } = 0.5f;

    /// <summary>The number of noise layers; each further layer is finer and weaker.</summary>
    [Field] public int OctaveCount { get; set; } = 1;
    [Field] public float OctaveMultiplier { get; set; } = 0.5f;
    [Field] public float OctaveScale { get; set; } = 2;
    [Field] public MinMaxCurve PositionAmount { get; set; } = 1;
    [Field] public NoiseQuality Quality { get; set; } = NoiseQuality.High;

    /// <summary>A curve that maps the noise, from -1 to 1, to another value.</summary>
    [Field] public MinMaxCurve Remap { get; set; } = new(1, AnimationCurve.Linear(-1, -1, 1, 1));
    [Field] public bool RemapEnabled { get; set; }
    public float RemapMultiplier { get => Remap.Scalar; set => Remap = Remap.WithScalar(value); }
    [Field] public MinMaxCurve RemapY { get; set; } = new(1, AnimationCurve.Linear(-1, -1, 1, 1));
    public float RemapYMultiplier { get => RemapY.Scalar; set => RemapY = RemapY.WithScalar(value); }
    [Field] public MinMaxCurve RemapZ { get; set; } = new(1, AnimationCurve.Linear(-1, -1, 1, 1));
    public float RemapZMultiplier { get => RemapZ.Scalar; set => RemapZ = RemapZ.WithScalar(value); }
    [Field] public MinMaxCurve RotationAmount { get; set; }
    [Field] public MinMaxCurve ScrollSpeed { get; set; }
    public float ScrollSpeedMultiplier { get => ScrollSpeed.Scalar; set => ScrollSpeed = ScrollSpeed.WithScalar(value); }
    [Field] public bool SeparateAxes { get; set; }
    [Field] public MinMaxCurve SizeAmount { get; set; }
    [Field] public MinMaxCurve Strength { get; set; } = 1;
    public float StrengthMultiplier { get => Strength.Scalar; set => Strength = Strength.WithScalar(value); }
    [Field] public MinMaxCurve StrengthY { get; set; } = 1;
    public float StrengthYMultiplier { get => StrengthY.Scalar; set => StrengthY = StrengthY.WithScalar(value); }
    [Field] public MinMaxCurve StrengthZ { get; set; } = 1;
    public float StrengthZMultiplier { get => StrengthZ.Scalar; set => StrengthZ = StrengthZ.WithScalar(value); }

    /// <summary>
    /// Another name for Strength, which drives all three axes unless SeparateAxes is set; RemapX
    /// relates to Remap in the same way.
    /// </summary>
    public MinMaxCurve StrengthX { get => Strength; set => Strength = value; }
    public float StrengthXMultiplier { get => StrengthMultiplier; set => StrengthMultiplier = value; }
    public MinMaxCurve RemapX { get => Remap; set => Remap = value; }
    public float RemapXMultiplier { get => RemapMultiplier; set => RemapMultiplier = value; }

    internal void Apply(ParticleBuffer particles, float seconds, float time)
    {
        for (var i = 0; i < particles.Count; i++)
        {
            var noise = At(particles, i, time);
            // The drift takes the noise without the step length, while the rotation is advanced
            // here and now, so only that line multiplies by seconds.
            particles.Drifts[i] += noise * particles.Evaluate(PositionAmount, i, Roll.Noise);
            particles.Rotations[i] += noise * (particles.Evaluate(RotationAmount, i, Roll.Noise) * seconds);
        }
    }

    /// <summary>
    /// Scales each size by one plus the X noise times the amount: noise 0.5 and amount 0.4 give a
    /// factor of 1.2. It multiplies in place, so a second call without resetting the sizes
    /// compounds the factor.
    /// </summary>
    internal void ApplySize(ParticleBuffer particles, float time)
    {
        // Avoids sampling the noise for every particle when sizes are not to change.
        if (SizeAmount.Scalar == 0)
            return;

        for (var i = 0; i < particles.Count; i++)
            particles.Sizes[i] *= 1 + At(particles, i, time).X * particles.Evaluate(SizeAmount, i, Roll.Noise);
    }

    /// <summary>
    /// Returns the noise for one particle, with remapping, strength and damping applied but not yet
    /// the amounts for position, rotation or size.
    /// </summary>
    private Vector3 At(ParticleBuffer particles, int i, float time)
    {
        // A higher frequency spreads neighbouring particles further apart in the noise, which
        // makes the turbulence finer.
        var place = particles.Positions[i] * Frequency;
        // Scrolling shifts the sampled place along Y, so even a resting particle sees changing
        // noise.
        place.Y += ScrollSpeed.Evaluate(particles.Ages[i]) * time;
        var (sum, weight, total) = (Vector3.Zero, 1f, 0f);
        // At least one octave runs even when the count is zero or negative, and more than four are
        // ignored.
        for (var octave = 0; octave < Math.Clamp(OctaveCount, 1, 4); octave++)
        {
            sum += SmoothNoise.At(place, Quality) * weight;
            total += weight;
            weight *= OctaveMultiplier;
            place *= OctaveScale;
        }

        // Dividing by the summed weights keeps the range of a single layer. Three octaves with a
        // multiplier of 0.5 weigh 1, 0.5 and 0.25, so the sum is divided by 1.75.
        sum /= total;
        // Remapping has to follow the normalisation and precede the strength, because its curves
        // expect input from -1 to 1.
        if (RemapEnabled)
            sum = new Vector3(Remap.Evaluate(sum.X), (SeparateAxes ? RemapY : Remap).Evaluate(sum.Y), (SeparateAxes ? RemapZ : Remap).Evaluate(sum.Z));

        var strength = particles.Evaluate(Strength, i, Roll.Noise);
        var strengths = SeparateAxes
            ? new Vector3(strength, particles.Evaluate(StrengthY, i, Roll.Noise), particles.Evaluate(StrengthZ, i, Roll.Noise))
            : new Vector3(strength);
        // With damping, frequency 2 halves the result and 0.5 doubles it; the floor of 0.01 caps
        // the gain at 100 and prevents a division by zero.
        return sum * strengths / (Damping ? MathF.Max(Frequency, 0.01f) : 1);
    }
}

/// <summary>The number of axes with independent noise.</summary>
public enum NoiseQuality
{
    Low,
    Medium,
    High,
}
