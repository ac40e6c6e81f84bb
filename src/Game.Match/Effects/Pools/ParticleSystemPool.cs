using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Platform.Logs;
using Game.Platform.Pools;
using Game.Platform.Sound;

namespace Game.Match.Effects;

/// <summary>Pool of one effect, which builds its copies from plain systems shared by all effects.</summary>
public sealed class ParticleSystemPool : IParticleSystemPool
{
    private readonly ParticleSystemRootNode _rootNode;

    /// <summary>Systems of each copy in use, by the instance id of its root.</summary>
    private readonly Dictionary<int, List<ParticleSystem>> _dictionary = [];

    public ParticleSystemPool(ParticleSystem template, IObjectPool<ParticleSystem> genericParticlePool)
    {
        // Systems that were destroyed with their parent cannot be returned.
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

    /// <summary>Takes a copy back, identified by its root. An effect from elsewhere is destroyed.</summary>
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

    /// <summary>
    /// Activates the systems. Has to run after the copy is in position, because some systems start with particles already around them.
    /// </summary>
    private static ParticleSystem Activate(List<ParticleSystem> systems)
    {
        foreach (var system in systems)
            system.SceneObject.SetActive(true);

        return systems[0];
    }
}
