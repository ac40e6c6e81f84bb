/*
 * Maps each particle's speed to a position from 0 to 1 within Range, evaluates the size curves
 * there, and multiplies the result into the buffer's Sizes.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Scales particles by their speed.</summary>
public sealed partial class SizeBySpeedModule : ParticleModule
{
    [Field] public Vector2 Range { get; set; } = Vector2.UnitY;
    [Field] public bool SeparateAxes { get; set; }
    [Field(Alias = "size")] public MinMaxCurve X { get; set; } = 1;
    public float XMultiplier { get => X.Scalar; set => X = X.WithScalar(value); }
    [Field] public MinMaxCurve Y { get; set; } = 1;
    public float YMultiplier { get => Y.Scalar; set => Y = Y.WithScalar(value); }
    [Field] public MinMaxCurve Z { get; set; } = 1;
    public float ZMultiplier { get => Z.Scalar; set => Z = Z.WithScalar(value); }

    internal void Apply(ParticleBuffer particles)
    {
        // The minimum width prevents division by zero when both ends of Range are equal; the curve
        // then jumps from start to end at that speed.
        var width = MathF.Max(Range.Y - Range.X, 1e-5f);
        for (var i = 0; i < particles.Count; i++)
        {
            // With a Range of 0 to 4, a speed of 1 gives 0.25; speeds outside the range use the
            // ends of the curves.
            var speed = Math.Clamp((particles.Speed(i) - Range.X) / width, 0, 1);
            // One draw serves the three axes, so that they blend alike.
            var blend = particles.Draw(i, Roll.SizeOverLifetime);
            var size = X.Evaluate(speed, blend);
            particles.Sizes[i] *= SeparateAxes ? new Vector3(size, Y.Evaluate(speed, blend), Z.Evaluate(speed, blend)) : new Vector3(size);
        }
    }
}
