/*
 * Lets animation events start and stop particle systems by index. The event passes only the index;
 * Tier, which must be set before the clip plays, selects the list that the index refers to. Both
 * handlers go through TryFind, which logs an error instead of throwing.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Particles;
using Game.Platform.Logs;

namespace Game.Match.Effects;

/// <summary>Plays the particles of a chest's tier for the animation of the opening chest.</summary>
public sealed partial class ChestCeremonialAnimParticlePlayer : Component
{
    [Field] public List<TierParticles> Tiers { get; set; } = [];

    /// <summary>Tier of the visible chest.</summary>
    [Field] public int Tier { get; set; }

    [Handler]
    public void PlayParticleT(int index)
    {
        if (TryFind(index, out var particles))
            particles.Play();
    }

    [Handler]
    public void StopParticleT(int index)
    {
        if (TryFind(index, out var particles))
            particles.Stop();
    }

    private bool TryFind(int index, [NotNullWhen(true)] out ParticleSystem? particles)
    {
        // A tier or index that is negative or too large gives null here, so it ends in the same
        // error as an empty slot.
        particles = Tiers.ElementAtOrDefault(Tier)?.Particles.ElementAtOrDefault(index);
        if (particles.Exists())
            return true;

        LogUtils.LogError("[ChestCeremonialAnimParticlePlayer] Index not in array");
        return false;
    }

    public sealed partial class TierParticles
    {
        [Field] public List<ParticleSystem> Particles { get; set; } = [];
    }
}
