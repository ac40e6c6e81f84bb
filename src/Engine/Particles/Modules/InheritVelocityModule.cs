using System.Numerics;

namespace Engine.Particles;

/// <summary>Adds the velocity of the moving emitter to its particles.</summary>
public sealed partial class InheritVelocityModule : ParticleModule
{
    [Field(Alias = "amount")] public MinMaxCurve Curve { get; set; }
    public float CurveMultiplier { get => Curve.Scalar; set => Curve = Curve.WithScalar(value); }
    [Field] public InheritVelocityMode Mode { get; set; }

    internal void Apply(ParticleBuffer particles, Vector3 emitterVelocity)
    {
        if (Mode != InheritVelocityMode.Current)
            return;

        for (var i = 0; i < particles.Count; i++)
            particles.Drifts[i] += emitterVelocity * particles.Evaluate(Curve, i, Roll.Velocity);
    }
}

/// <summary>Whether the emitter's velocity applies once, at birth, or all the time.</summary>
public enum InheritVelocityMode
{
    Initial,
    Current,
}
