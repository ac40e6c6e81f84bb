using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Plays effects only while a camera sees their place, which a renderer on the same object stands for.</summary>
public sealed partial class PooledParticleSystemCulling : Behaviour, IVisibilityObserver
{
    [Field] private PooledParticleSystem[] _pooledParticleSystems = [];

    /// <summary>Seconds that effects keep their last particles once they are out of sight.</summary>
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

    /// <summary>Takes in the effects of its own object, and adds a renderer that draws nothing where there is none.</summary>
    protected override void OnValidate()
    {
        _pooledParticleSystems = [.. _pooledParticleSystems.Union(GetComponents<PooledParticleSystem>()).Where(static effect => effect.Exists())];
        if (GetComponent<Renderer>().Exists())
            return;

        var stand = AddComponent<MeshRenderer>();
        (stand.Shadows, stand.ReceivesShadows) = (ShadowCasting.Off, false);
    }
}
