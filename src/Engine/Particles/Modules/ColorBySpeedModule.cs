/*
 * Multiplies each particle's colour by a gradient sampled at its speed, where Range.X maps to 0
 * and Range.Y to 1.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>Colours particles by their speed.</summary>
public sealed partial class ColorBySpeedModule : ParticleModule
{
    [Field] public MinMaxGradient Color { get; set; } = Engine.Color.White;
    [Field] public Vector2 Range { get; set; } = Vector2.UnitY;

    internal void Apply(ParticleBuffer particles)
    {
        // The floor keeps the division defined when the range is empty or reversed.
        var width = MathF.Max(Range.Y - Range.X, 1e-5f);
        for (var i = 0; i < particles.Count; i++)
        {
            var speed = Math.Clamp((particles.Speed(i) - Range.X) / width, 0, 1);
            particles.Colors[i] *= Color.Evaluate(speed, particles.Draw(i, Roll.ColorOverLifetime));
        }
    }
}
