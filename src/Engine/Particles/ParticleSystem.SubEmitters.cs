/*
 * Lets other particle systems emit at this system's particles. Age reports deaths to EmitAt, and
 * Step calls EmitFromParticles for emission along the path of living particles. Both describe the
 * particle in world space with OriginOf and call EmitFrom on the other system, which applies its
 * own emission settings to a time interval and adds the particles to its own buffer.
 */
using System.Numerics;

namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    private void EmitAt(SubEmitterType moment, int particle, in ParticleSpace space)
    {
        if (!SubEmitters.Enabled)
            return;

        foreach (var sub in SubEmitters.SubEmitters)
        {
            if (sub.Type == moment)
                EmitAt(sub, particle, space);
        }
    }

    private void EmitAt(in SubEmitter sub, int particle, in ParticleSpace space)
    {
        // The interval from -1 to the full duration asks for all bursts of one cycle at once;
        // EmitFrom recognizes it and leaves out the rate.
        if (sub.System.Exists() && _random.Next() < sub.EmitProbability)
            sub.System.EmitFrom(OriginOf(particle, sub.Properties, space), -1, sub.System.Main.Duration);
    }

    /// <summary>Lets sub-emitters of the birth kind emit along the path of every particle.</summary>
    private void EmitFromParticles(in ParticleSpace space, float seconds)
    {
        if (!SubEmitters.Enabled)
            return;

        foreach (var sub in SubEmitters.SubEmitters)
        {
            if (sub.Type != SubEmitterType.Birth || !sub.System.Exists())
                continue;

            for (var i = 0; i < Particles.Count; i++)
            {
                // This is asked again in each step by particle and roll, without using up a number
                // from _random.
                if (sub.EmitProbability < 1 && Particles.Draw(i, Roll.Look) >= sub.EmitProbability)
                    continue;

                var lived = Particles.Lifetimes[i] - Particles.Remaining[i];
                // The particle's own life serves as the clock. With steps of 0.03 s, a particle
                // that has lived 0.02 s covers -1 to 0.02, then 0.02 to 0.05, so intervals join
                // without gaps and a burst at 0 is included.
                sub.System.EmitFrom(OriginOf(i, sub.Properties, space), lived <= seconds ? -1 : lived - seconds, lived);
            }
        }
    }

    /// <summary>
    /// Properties that are not taken get neutral values: white, 1 or no rotation. A particle at age
    /// 0.75 passes on 0.25 as the factor for the new lifetime.
    /// </summary>
    private ParticleOrigin OriginOf(int particle, SubEmitterProperties taken, in ParticleSpace space) => new(
        Vector3.Transform(Particles.Positions[particle], space.ToWorld),
        Vector3.TransformNormal(Particles.Velocities[particle] + Particles.Drifts[particle], space.ToWorld),
        taken.HasFlag(SubEmitterProperties.Color) ? Particles.Colors[particle] : Color.White,
        taken.HasFlag(SubEmitterProperties.Size) ? MathF.Max(Particles.Sizes[particle].X, 0.001f) : 1,
        taken.HasFlag(SubEmitterProperties.Rotation) ? Particles.Rotations[particle] : default,
        taken.HasFlag(SubEmitterProperties.Lifetime) ? 1 - Particles.Ages[particle] : 1);

    /// <summary>Emits at another system's particle, by this system's emission settings between two times.</summary>
    private void EmitFrom(in ParticleOrigin origin, float from, float to)
    {
        // Without looping, a particle older than this system's duration no longer gets any
        // emission.
        if (!IsActiveAndEnabled || !Emission.Enabled || (to > Main.Duration && !Main.Loop))
            return;

        // The count is the difference of two rounded totals, so no remainder has to be stored for each particle.
        var rate = Emission.RateOverTime.Evaluate(0);
        // At a rate of 10, the interval from 0.25 to 0.45 gives 4 - 2 = 2. A start of -1 counts as
        // 0 here.
        var count = from < 0 && to == Main.Duration ? 0 : (int)(to * rate) - (int)(MathF.Max(from, 0) * rate);
        count += Emission.BurstBetween(from, to, 0, ref _random);
        if (count <= 0)
            return;

        Wake();
        Emit(new ParticleSpace(Transform, Main), count, 0, origin);
        _isDressed = false;
    }
}
