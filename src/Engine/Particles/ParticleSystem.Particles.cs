namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    /// <summary>Fills a buffer with the live particles, oldest first, and returns how many it holds.</summary>
    public int GetParticles(Span<Particle> particles)
    {
        var count = Math.Min(particles.Length, Particles.Count);
        for (var i = 0; i < count; i++)
            particles[i] = Particles.Get(i);

        return count;
    }

    /// <summary>Replaces the live particles.</summary>
    public void SetParticles(ReadOnlySpan<Particle> particles)
    {
        for (var i = particles.Length; i < Particles.Count; i++)
            ReleaseTrail(i);

        Particles.Reserve(particles.Length);
        for (var i = 0; i < particles.Length; i++)
            Particles.Set(i, particles[i]);

        Particles.Count = particles.Length;
        _isDressed = false;
        if (particles.Length > 0)
            Wake();
    }

    /// <summary>The values of the custom data module for one particle.</summary>
    public System.Numerics.Vector4 GetCustomData(in Particle particle, CustomDataStream stream) => CustomData[stream].Evaluate(
        particle.StartLifetime > 0 ? 1 - particle.RemainingLifetime / particle.StartLifetime : 1, ParticleRandom.Of(particle.RandomSeed, (uint)Roll.Look));
}
