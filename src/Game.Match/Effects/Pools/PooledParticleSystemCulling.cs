using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Plays effects only while the renderer on the same object is visible to a camera.</summary>
public sealed partial class PooledParticleSystemCulling : Behaviour, IVisibilityObserver
{
    [Field] private PooledParticleSystem[] _pooledParticleSystems = [];

    /// <summary>Seconds for which the last particles are kept after the effects go out of view.</summary>
    [Field] private float _destroyDelay = 2;

    public void OnBecameVisible()
    {
        foreach (var effect in _pooledParticleSystems)
            effect.Play();
    }

    public void OnBecameInvisible()
    {
        foreach (var effect in _pooledParticleSystems)
            effect.Stop(StopBehavior.StopEmitting, _destroyDelay);
    }

    /// <summary>Adds all effects of its object to the list. If the object has no renderer, adds one that draws nothing.</summary>
    protected override void OnValidate()
    {
        _pooledParticleSystems = [.. _pooledParticleSystems.Union(GetComponents<PooledParticleSystem>()).Where(static effect => effect.Exists())];
        if (GetComponent<Renderer>().Exists())
            return;

        var stand = AddComponent<MeshRenderer>();
        (stand.Shadows, stand.ReceivesShadows) = (ShadowCasting.Off, false);
    }
}
