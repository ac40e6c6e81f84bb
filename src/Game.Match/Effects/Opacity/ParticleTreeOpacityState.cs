/*
 * Builds one opacity state for each particle system found under the given one and passes every
 * opacity on to all of them. Systems added after construction are not faded.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Fades all particle systems of an effect together.</summary>
public sealed class ParticleTreeOpacityState
{
    private readonly ParticleOpacityState[] _particleOpacityState;

    public ParticleTreeOpacityState(ParticleSystem particle, bool cantBeDisabled = false)
    {
        // Inactive systems are included so that they are already faded if something activates them
        // later.
        var systems = particle.GetComponentsInChildren<ParticleSystem>(includeInactive: true);
        _particleOpacityState = [.. systems.Select(system => new ParticleOpacityState(system, cantBeDisabled))];
    }

    public void UpdateOpacity(float opacity01)
    {
        foreach (var state in _particleOpacityState)
            state.UpdateOpacity(opacity01);
    }
}
