/*
 * Slows particles in two stages that change the buffer's velocities in place. First the speed, or
 * each axis on its own, is pulled towards a limit; then drag shrinks what is left. Both decay
 * exponentially with time, so with constant settings the result hardly depends on how time is cut
 * into steps.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Slows particles down: above a speed limit, and by air drag.</summary>
public sealed partial class LimitVelocityOverLifetimeModule : ParticleModule
{
    /// <summary>The share of the speed above the limit that a particle loses in 1/30 s.</summary>
    [Field] public float Dampen { get; set; } = 1;
    [Field] public MinMaxCurve Drag { get; set; }
    public float DragMultiplier { get => Drag.Scalar; set => Drag = Drag.WithScalar(value); }
    [Field(Alias = "speed")] public MinMaxCurve Limit { get; set; } = 1;
    public float LimitMultiplier { get => Limit.Scalar; set => Limit = Limit.WithScalar(value); }
    [Field] public MinMaxCurve LimitY { get; set; } = 1;
    public float LimitYMultiplier { get => LimitY.Scalar; set => LimitY = LimitY.WithScalar(value); }
    [Field] public MinMaxCurve LimitZ { get; set; } = 1;
    public float LimitZMultiplier { get => LimitZ.Scalar; set => LimitZ = LimitZ.WithScalar(value); }
    [Field] public bool MultiplyDragByParticleSize { get; set; }
    [Field] public bool MultiplyDragByParticleVelocity { get; set; }
    [Field] public bool SeparateAxes { get; set; }
    [Field] public SimulationSpace Space { get; set; }

    /// <summary>
    /// Another name for Limit, which bounds the X axis when SeparateAxes is set and the whole speed
    /// otherwise.
    /// </summary>
    public MinMaxCurve LimitX { get => Limit; set => Limit = value; }
    public float LimitXMultiplier { get => LimitMultiplier; set => LimitMultiplier = value; }

    internal void Apply(ParticleBuffer particles, in ParticleSpace space, float seconds)
    {
        // Converts the loss per 1/30 s to this step: Dampen 0.5 gives 0.5 for 1/30 s and 0.75 for
        // 1/15 s.
        var damping = 1 - MathF.Pow(1 - Math.Clamp(Dampen, 0, 1), seconds * 30);
        for (var i = 0; i < particles.Count; i++)
        {
            ref var velocity = ref particles.Velocities[i];
            var limit = particles.Evaluate(Limit, i, Roll.Limit);
            // Without separate axes the direction stays and only the length shrinks: speed 10,
            // limit 4 and damping 0.5 give 7.
            if (SeparateAxes)
                velocity = Slow(velocity, new Vector3(limit, particles.Evaluate(LimitY, i, Roll.Limit), particles.Evaluate(LimitZ, i, Roll.Limit)), space, damping);
            else if (velocity.Length() is var speed && speed > limit)
                velocity *= float.Lerp(speed, MathF.Max(limit, 0), damping) / speed;

            var drag = particles.Evaluate(Drag, i, Roll.Limit);
            if (drag <= 0)
                continue;

            // The size at birth counts here, squared, so later size changes do not alter the drag.
            if (MultiplyDragByParticleSize)
                drag *= particles.StartSizes[i].X * particles.StartSizes[i].X;
            if (MultiplyDragByParticleVelocity)
                drag *= velocity.Length();

            // The exponential never reverses the velocity, however long the step; drag 2 over 0.5
            // s leaves about 37 %.
            velocity *= MathF.Exp(-drag * seconds);
        }
    }

    /// <summary>Limits the speed on each axis, in the emitter's or the world's space as the module's settings say.</summary>
    private Vector3 Slow(Vector3 velocity, Vector3 limits, in ParticleSpace space, float damping)
    {
        var matrix = Space == SimulationSpace.Local ? space.FromEmitter : space.FromWorld;
        // A matrix without an inverse, such as one with a zero scale, leaves the velocity
        // unlimited.
        if (!Matrix4x4.Invert(matrix, out var back))
            return velocity;

        var turned = Vector3.TransformNormal(velocity, back);
        // Absolute limits keep the lower bound from exceeding the upper one, which a negative
        // limit would otherwise cause.
        var most = Vector3.Clamp(turned, -Vector3.Abs(limits), Vector3.Abs(limits));
        return Vector3.TransformNormal(Vector3.Lerp(turned, most, damping), matrix);
    }
}
