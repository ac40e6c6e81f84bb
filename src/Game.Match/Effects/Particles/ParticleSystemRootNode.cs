using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Stores a complete effect template, and builds copies of it from pooled, plain particle systems.</summary>
public sealed partial class ParticleSystemRootNode : ParticleSystemTreeNode, IDisposable
{
    [Dependency] private partial ParticleListCache ParticleListCache { get; }

    private readonly Func<ParticleSystem> _psAllocator;
    private readonly Action<ParticleSystem> _psDestroyer;
    private readonly List<SubEmitterNode>? _subEmitters;
    private bool _isDisposed;

    public ParticleSystemRootNode(ParticleSystem system, Func<ParticleSystem> allocator, Action<ParticleSystem> destroyer) : base(system)
    {
        _psAllocator = allocator;
        _psDestroyer = destroyer;
        if (Data.SubEmitter)
        {
            var places = new Dictionary<int, int>();
            _subEmitters = [];
            BuildInstanceIdRemap(0, this, places, _subEmitters);
            foreach (var (_, node) in _subEmitters)
                node.Model.RemapSubEmittersInstanceId(places);
        }

        ParticleListCache.Enter();
    }

    /// <summary>Builds a copy that plays for this number of seconds. Returns its systems, the root first, all inactive.</summary>
    public List<ParticleSystem> Instantiate(float duration, Action<MaterialPropertyBlock>? mpbAction)
    {
        var systems = ParticleListCache.Get();
        GetHierarchy(PlaybackTime / duration, mpbAction, _psAllocator, systems);
        if (_subEmitters == null)
            return systems;

        foreach (var (id, node) in _subEmitters)
            node.Model.PopulateSubEmittersModule(systems[id], systems);

        return systems;
    }

    /// <summary>Returns a copy's systems and the list to their pools.</summary>
    public void Destroy(List<ParticleSystem> systems)
    {
        foreach (var system in systems)
            _psDestroyer(system);

        systems.Clear();
        ParticleListCache.Add(systems);
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        ParticleListCache.Leave();
    }

    /// <summary>Numbers the systems, parents first, and collects those with sub-emitters. Returns the last number.</summary>
    public static int BuildInstanceIdRemap(int localId, ParticleSystemTreeNode node, Dictionary<int, int> map, List<SubEmitterNode> list)
    {
        map.Add(node.Model.InstanceId, localId);
        if (node.Model.SubEmitterModuleEnabled)
            list.Add(new SubEmitterNode(localId, node));

        foreach (var child in node.Children ?? [])
            localId = BuildInstanceIdRemap(localId + 1, child, map, list);

        return localId;
    }

    public readonly record struct SubEmitterNode(int Id, ParticleSystemTreeNode Node);
}
