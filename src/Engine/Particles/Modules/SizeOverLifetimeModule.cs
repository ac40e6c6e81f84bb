/*
 * Evaluates the size curves for each particle and multiplies the result into the buffer's Sizes,
 * so it combines with the size already there, and a second call on the same values would scale
 * twice.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Scales particles by their age.</summary>
public sealed partial class SizeOverLifetimeModule : ParticleModule
{
    [Field] public bool SeparateAxes { get; set; }
    [Field(Alias = "size")] public MinMaxCurve X { get; set; } = 1;
    public float XMultiplier { get => X.Scalar; set => X = X.WithScalar(value); }
    [Field] public MinMaxCurve Y { get; set; } = 1;
    public float YMultiplier { get => Y.Scalar; set => Y = Y.WithScalar(value); }
    [Field] public MinMaxCurve Z { get; set; } = 1;
    public float ZMultiplier { get => Z.Scalar; set => Z = Z.WithScalar(value); }

    /// <summary>
    /// Size and SizeMultiplier are other names for X and its multiplier and store nothing
    /// themselves; setting them also affects the X axis when SeparateAxes is on.
    /// </summary>
    public MinMaxCurve Size { get => X; set => X = value; }
    public float SizeMultiplier { get => XMultiplier; set => XMultiplier = value; }

    internal void Apply(ParticleBuffer particles)
    {
        for (var i = 0; i < particles.Count; i++)
        {
            var size = particles.Evaluate(X, i, Roll.SizeOverLifetime);
            // Without separate axes, the X curve scales all three and Y and Z are ignored.
            particles.Sizes[i] *= SeparateAxes
                ? new Vector3(size, particles.Evaluate(Y, i, Roll.SizeOverLifetime), particles.Evaluate(Z, i, Roll.SizeOverLifetime))
                : new Vector3(size);
        }
    }
}
