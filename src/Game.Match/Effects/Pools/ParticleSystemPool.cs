using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Platform.Logs;
using Game.Platform.Pools;
using Game.Platform.Sound;

namespace Game.Match.Effects;

/// <summary>Builds one effect again and again from the plain systems that all effects share.</summary>
public sealed class ParticleSystemPool : IParticleSystemPool
{
    private readonly ParticleSystemRootNode _rootNode;

    /// <summary>The systems of each effect that is in use, by the number of its root.</summary>
    private readonly Dictionary<int, List<ParticleSystem>> _dictionary = [];

    public ParticleSystemPool(ParticleSystem template, IObjectPool<ParticleSystem> genericParticlePool)
    {
        // What was destroyed together with its parent has nothing to come back.
        _rootNode = new ParticleSystemRootNode(template, genericParticlePool.Get, system =>
        {
            if (system.Exists())
                genericParticlePool.Add(system);
        });
    }

    public bool Loop => _rootNode.Loop;
    public float TotalPlaybackTime => _rootNode.PlaybackTime;
    public bool IsCleared { get; private set; }

    public ParticleSystem Get()
    {
        var systems = Build(TotalPlaybackTime, null);
        return Activate(systems);
    }

    public ParticleSystem Get(Transform? parent, bool worldSpace = false) => Get(TotalPlaybackTime, null, parent, worldSpace);

    public ParticleSystem Get(float duration, Transform? parent, bool worldSpace = false) => Get(duration, null, parent, worldSpace);

    public ParticleSystem Get(Action<MaterialPropertyBlock>? mpbAction, Transform? parent = null, bool worldSpace = false) =>
        Get(TotalPlaybackTime, mpbAction, parent, worldSpace);

    public ParticleSystem Get(float duration, Action<MaterialPropertyBlock>? mpbAction, Transform? parent = null, bool worldSpace = false)
    {
        var systems = Build(duration, mpbAction);
        systems[0].Transform.SetParent(parent, worldSpace);
        return Activate(systems);
    }

    public ParticleSystem Get(Vector3 position, Quaternion rotation, Transform? parent = null) =>
        Get(TotalPlaybackTime, null, position, rotation, parent);

    public ParticleSystem Get(
        float duration, Action<MaterialPropertyBlock>? mpbAction, Vector3 position, Quaternion rotation, Transform? parent = null)
    {
        var systems = Build(duration, mpbAction);
        var root = systems[0].Transform;
        root.SetParent(parent, keepWorldPose: false);
        root.SetPose(position, rotation);
        return Activate(systems);
    }

    /// <summary>Takes an effect back by its root; one that is not from here is destroyed.</summary>
    public void Add(ParticleSystem instance)
    {
        if (_dictionary.Remove(instance.InstanceId, out var systems))
        {
            _rootNode.Destroy(systems);
        }
        else if (instance.Exists())
        {
            if (!IsCleared)
                LogUtils.LogError($"{instance.Name} was added to the wrong pool. Destroying it.");

            instance.SceneObject.Destroy();
        }
    }

    void IObjectPool.Add(object instance) => Add((ParticleSystem)instance);

    public void Clear()
    {
        IsCleared = true;
        _dictionary.Clear();
        _rootNode.Dispose();
    }

    private List<ParticleSystem> Build(float duration, Action<MaterialPropertyBlock>? mpbAction)
    {
        ObjectDisposedException.ThrowIf(IsCleared, this);
        var systems = _rootNode.Instantiate(duration, mpbAction);
        _dictionary.Add(systems[0].InstanceId, systems);
        return systems;
    }

    /// <summary>Call once the effect stands in its place: some of its systems may begin with particles all around them.</summary>
    private static ParticleSystem Activate(List<ParticleSystem> systems)
    {
        foreach (var system in systems)
            system.SceneObject.SetActive(true);

        return systems[0];
    }
}
