/*
 * Turns the linear, orbital and radial curves into an extra velocity for each particle. Apply
 * converts the linear part to simulation space, adds the orbital and radial part from Around, and
 * scales the sum together with the particle's own velocity. The result goes into Drifts, which
 * comes on top of Velocities; Velocities itself is only read, so the effect does not build up
 * there from step to step.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Moves particles in a direction, around the emitter or away from it, without changing their own velocity.</summary>
public sealed partial class VelocityOverLifetimeModule : ParticleModule
{
    [Field] public MinMaxCurve OrbitalOffsetX { get; set; }
    public float OrbitalOffsetXMultiplier { get => OrbitalOffsetX.Scalar; set => OrbitalOffsetX = OrbitalOffsetX.WithScalar(value); }
    [Field] public MinMaxCurve OrbitalOffsetY { get; set; }
    public float OrbitalOffsetYMultiplier { get => OrbitalOffsetY.Scalar; set => OrbitalOffsetY = OrbitalOffsetY.WithScalar(value); }
    [Field] public MinMaxCurve OrbitalOffsetZ { get; set; }
    public float OrbitalOffsetZMultiplier { get => OrbitalOffsetZ.Scalar; set => OrbitalOffsetZ = OrbitalOffsetZ.WithScalar(value); }

    /// <summary>Degrees per second around an axis through the emitter.</summary>
    [Field] public MinMaxCurve OrbitalX { get; set; }
    public float OrbitalXMultiplier { get => OrbitalX.Scalar; set => OrbitalX = OrbitalX.WithScalar(value); }
    [Field] public MinMaxCurve OrbitalY { get; set; }
    public float OrbitalYMultiplier { get => OrbitalY.Scalar; set => OrbitalY = OrbitalY.WithScalar(value); }
    [Field] public MinMaxCurve OrbitalZ { get; set; }
    public float OrbitalZMultiplier { get => OrbitalZ.Scalar; set => OrbitalZ = OrbitalZ.WithScalar(value); }

    /// <summary>World units per second away from the emitter.</summary>
    [Field] public MinMaxCurve Radial { get; set; }
    public float RadialMultiplier { get => Radial.Scalar; set => Radial = Radial.WithScalar(value); }
    [Field] public SimulationSpace Space { get; set; }
    [Field] public MinMaxCurve SpeedModifier { get; set; } = 1;
    public float SpeedModifierMultiplier { get => SpeedModifier.Scalar; set => SpeedModifier = SpeedModifier.WithScalar(value); }
    [Field] public MinMaxCurve X { get; set; }
    public float XMultiplier { get => X.Scalar; set => X = X.WithScalar(value); }
    [Field] public MinMaxCurve Y { get; set; }
    public float YMultiplier { get => Y.Scalar; set => Y = Y.WithScalar(value); }
    [Field] public MinMaxCurve Z { get; set; }
    public float ZMultiplier { get => Z.Scalar; set => Z = Z.WithScalar(value); }

    internal void Apply(ParticleBuffer particles, in ParticleSpace space, float seconds)
    {
        // The orbit's centre is found once, from the scalars of the offset curves, and is shared
        // by all particles of the step.
        var center = Vector3.Transform(new Vector3(OrbitalOffsetX.Scalar, OrbitalOffsetY.Scalar, OrbitalOffsetZ.Scalar), space.FromEmitter);
        // Lets systems with only linear motion skip the rotation for every particle.
        var isRound = OrbitalX.Scalar != 0 || OrbitalY.Scalar != 0 || OrbitalZ.Scalar != 0 || Radial.Scalar != 0;
        for (var i = 0; i < particles.Count; i++)
        {
            var drift = space.Direction(
                new Vector3(particles.Evaluate(X, i, Roll.Velocity), particles.Evaluate(Y, i, Roll.Velocity), particles.Evaluate(Z, i, Roll.Velocity)), Space);
            // Around divides by the step's length, so a step of zero must not reach it.
            if (isRound && seconds > 0)
                drift += Around(particles, i, center, space, seconds);

            var speed = particles.Evaluate(SpeedModifier, i, Roll.Speed);
            // Subtracting the own velocity leaves only the difference that must be added to it.
            // With a velocity of 4, a drift of 2 and a modifier of 0.5, this adds 6 * 0.5 - 4 =
            // -1, for a total of 3. Drift already in the buffer is not scaled.
            particles.Drifts[i] += (particles.Velocities[i] + drift) * speed - particles.Velocities[i];
        }
    }

    /// <summary>
    /// Returns the velocity that turns a particle about the centre and moves it along its arm, in
    /// simulation space.
    /// </summary>
    private Vector3 Around(ParticleBuffer particles, int i, Vector3 center, in ParticleSpace space, float seconds)
    {
        var arm = particles.Positions[i] - center;
        var turn = new Vector3(
            particles.Evaluate(OrbitalX, i, Roll.Velocity), particles.Evaluate(OrbitalY, i, Roll.Velocity), particles.Evaluate(OrbitalZ, i, Roll.Velocity));
        var axis = Vector3.TransformNormal(turn, space.FromEmitter);
        // The length of the turn vector is the rate in degrees per second. It is taken before the
        // transform, so the emitter's scale does not alter the rate.
        var angle = turn.Length() * seconds * (MathF.PI / 180);
        // The velocity follows the chord to the rotated point, so a straight move over the step
        // ends at the same distance; a tangent would spiral outwards. At 90 degrees about Z in one
        // second, an arm of (1, 0, 0) gives (-1, 1, 0). An angle of 0 is handled apart because
        // normalizing a zero axis gives NaN.
        var velocity = angle == 0
            ? Vector3.Zero
            : (Vector3.Transform(arm, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), angle)) - arm) / seconds;
        var distance = arm.Length();
        // At the centre there is no outward direction, and dividing by the distance would fail, so
        // the radial part is left out.
        return distance < 1e-5f ? velocity : velocity + arm / distance * particles.Evaluate(Radial, i, Roll.Velocity);
    }
}
