/*
 * Advances each particle's rotation at a rate that the curves give for its speed, not its age.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Rotates particles depending on their speed, in degrees per second.</summary>
public sealed partial class RotationBySpeedModule : ParticleModule
{
    [Field] public Vector2 Range { get; set; } = Vector2.UnitY;
    [Field] public bool SeparateAxes { get; set; }
    [Field] public MinMaxCurve X { get; set; }
    public float XMultiplier { get => X.Scalar; set => X = X.WithScalar(value); }
    [Field] public MinMaxCurve Y { get; set; }
    public float YMultiplier { get => Y.Scalar; set => Y = Y.WithScalar(value); }
    [Field(Alias = "angle")] public MinMaxCurve Z { get; set; }
    public float ZMultiplier { get => Z.Scalar; set => Z = Z.WithScalar(value); }

    internal void Apply(ParticleBuffer particles, float seconds)
    {
        // The floor keeps the division defined when both ends of the range are equal or swapped.
        var width = MathF.Max(Range.Y - Range.X, 1e-5f);
        for (var i = 0; i < particles.Count; i++)
        {
            // With a range from 2 to 6, speed 3 samples the curves at 0.25; speeds outside the
            // range use the curves' ends.
            var speed = Math.Clamp((particles.Speed(i) - Range.X) / width, 0, 1);
            var blend = particles.Draw(i, Roll.RotationOverLifetime);
            var turn = Z.Evaluate(speed, blend);
            // Without separate axes the X and Y curves are ignored and only Z turns.
            particles.Rotations[i] += (SeparateAxes ? new Vector3(X.Evaluate(speed, blend), Y.Evaluate(speed, blend), turn) : new Vector3(0, 0, turn)) * seconds;
        }
    }
}
