/*
 * Draws the lights of particles as glowing squares that face along the camera's axes, in a single
 * instanced batch. The particle's colour, size and curves scale the values of one template light,
 * and MaxLights caps the batch.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

public sealed partial class ParticleSystemRenderer
{
    private InstanceData[] _glows = [];

    /// <summary>Draws a glow around every particle that carries a light.</summary>
    private void DrawLights(DrawList list, ParticleSystem system, in ParticleSpace space)
    {
        var (particles, lights) = (system.Particles, system.Lights);
        var light = lights.Light;
        if (!light.Exists() || lights.Ratio <= 0)
            return;

        if (_glows.Length < lights.MaxLights)
            _glows = new InstanceData[lights.MaxLights];

        var camera = list.Camera.Transform;
        // The distance between lit particles, which may be fractional: a ratio of 0.4 gives 2.5
        // and lights indices 0, 3, 5, 8 and so on.
        var every = 1 / MathF.Min(lights.Ratio, 1);
        var count = 0;
        for (var i = 0; i < particles.Count && count < lights.MaxLights; i++)
        {
            // The random choice follows the particle's seed and stays with it, while the regular
            // one follows its index in the buffer.
            var isLit = lights.UseRandomDistribution ? particles.Draw(i, Roll.Light) < lights.Ratio : i % every < 1;
            if (!isLit)
                continue;

            var color = (lights.UseParticleColor ? particles.Colors[i] : Color.White) * light.Color;
            var strength = light.Intensity * particles.Evaluate(lights.Intensity, i, Roll.Light) * (lights.AlphaAffectsIntensity ? particles.Colors[i].A : 1);
            // Range is a radius, and doubling it gives the side of the square.
            var range = light.Range * particles.Evaluate(lights.Range, i, Roll.Light) * (lights.SizeAffectsRange ? particles.Sizes[i].X : 1) * 2;
            var (right, up) = (camera.Right * range, camera.Up * range);
            var place = Vector3.Transform(particles.Positions[i], space.ToWorld);
            var matrix = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, 0, 0, 1, 0, place.X, place.Y, place.Z, 1);
            _glows[count++] = new InstanceData(matrix, new Vector4(color.R, color.G, color.B, strength), 1, receivesShadows: false);
        }

        list.AddInstances(this, World.Quad, 0, World.Glow, _glows.AsSpan(0, count));
    }
}
