using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Computes the duration of particle effects.</summary>
public static class ParticleSystemExtensions
{
    /// <summary>Returns the seconds until the last particle of a cycle is gone, and whether cycles repeat. Bursts are not considered.</summary>
    public static (float PlaybackTime, bool Loop) ComputePlaybackTime(this ParticleSystem system)
    {
        var (main, emission) = (system.Main, system.Emission);
        var delay = main.StartDelay.GetMax();
        var time = main.Duration + delay;
        if (emission.Enabled)
        {
            var life = main.StartLifetime.GetMax();
            if (emission.RateOverTime.GetMin() > 0)
            {
                var rate = emission.RateOverTime.GetMax();
                time = life + (delay + MathF.Ceiling(main.Duration * rate - 1) / rate);
            }
            else if (emission.RateOverDistance.GetMax() > 0)
            {
                time += life;
            }
        }

        return (time / main.SimulationSpeed, main.Loop);
    }

    /// <summary>Returns the longest duration among a system and its children, and whether any of them repeats.</summary>
    public static (float PlaybackTime, bool Loop) ComputeHierarchyPlaybackTime(this ParticleSystem system)
    {
        var (longest, loops) = (0f, false);
        foreach (var part in system.GetComponentsInChildren<ParticleSystem>(includeInactive: true))
        {
            var (time, loop) = part.ComputePlaybackTime();
            (longest, loops) = (MathF.Max(longest, time), loops || loop);
        }

        return (longest, loops);
    }
}
