/*
 * Adds force times step length to each particle's velocity, after sampling the three curves at the
 * particle's age and turning the result out of the chosen space.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Accelerates particles.</summary>
public sealed partial class ForceOverLifetimeModule : ParticleModule
{
    /// <summary>Whether a new random force between the two constants or curves applies in every step.</summary>
    [Field] public bool Randomized { get; set; }
    [Field] public SimulationSpace Space { get; set; }
    [Field] public MinMaxCurve X { get; set; }
    public float XMultiplier { get => X.Scalar; set => X = X.WithScalar(value); }
    [Field] public MinMaxCurve Y { get; set; }
    public float YMultiplier { get => Y.Scalar; set => Y = Y.WithScalar(value); }
    [Field] public MinMaxCurve Z { get; set; }
    public float ZMultiplier { get => Z.Scalar; set => Z = Z.WithScalar(value); }

    internal void Apply(ParticleBuffer particles, in ParticleSpace space, float seconds, ref ParticleRandom random)
    {
        for (var i = 0; i < particles.Count; i++)
        {
            var age = particles.Ages[i];
            // One blend serves all three axes. Only the randomized case advances the caller's
            // random stream, once per particle, which shifts what later users of that stream draw.
            var blend = Randomized ? random.Next() : particles.Draw(i, Roll.Force);
            var force = new Vector3(X.Evaluate(age, blend), Y.Evaluate(age, blend), Z.Evaluate(age, blend));
            // A force of 10 over a step of 0.02 s adds 0.2.
            particles.Velocities[i] += space.Direction(force, Space) * seconds;
        }
    }
}
