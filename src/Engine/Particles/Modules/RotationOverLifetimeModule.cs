/*
 * Advances each particle's rotation by a rate sampled from the curves for that particle,
 * multiplied by the step length and the particle's own Turn factor.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Rotates particles, in degrees per second.</summary>
public sealed partial class RotationOverLifetimeModule : ParticleModule
{
    [Field] public bool SeparateAxes { get; set; }
    [Field] public MinMaxCurve X { get; set; }
    public float XMultiplier { get => X.Scalar; set => X = X.WithScalar(value); }
    [Field] public MinMaxCurve Y { get; set; }
    public float YMultiplier { get => Y.Scalar; set => Y = Y.WithScalar(value); }
    [Field(Alias = "angle")] public MinMaxCurve Z { get; set; }
    public float ZMultiplier { get => Z.Scalar; set => Z = Z.WithScalar(value); }

    internal void Apply(ParticleBuffer particles, float seconds)
    {
        for (var i = 0; i < particles.Count; i++)
        {
            var turn = particles.Evaluate(Z, i, Roll.RotationOverLifetime);
            // Turn multiplies all the axes, so its sign decides the direction: 90 degrees per
            // second over 0.5 s with a factor of -1 gives -45. X and Y count only with separate
            // axes.
            particles.Rotations[i] += seconds * particles.Turn(i) * (SeparateAxes
                ? new Vector3(particles.Evaluate(X, i, Roll.RotationOverLifetime), particles.Evaluate(Y, i, Roll.RotationOverLifetime), turn)
                : new Vector3(0, 0, turn));
        }
    }
}
