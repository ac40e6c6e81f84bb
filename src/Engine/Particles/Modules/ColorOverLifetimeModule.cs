/*
 * Multiplies each particle's colour by the gradient evaluated for that particle, so the tint
 * combines with the colour already in the buffer.
 */
namespace Engine.Particles;

/// <summary>Colours particles by their age.</summary>
public sealed partial class ColorOverLifetimeModule : ParticleModule
{
    [Field] public MinMaxGradient Color { get; set; } = Engine.Color.White;

    internal void Apply(ParticleBuffer particles)
    {
        for (var i = 0; i < particles.Count; i++)
            particles.Colors[i] *= particles.Evaluate(Color, i, Roll.ColorOverLifetime);
    }
}
