using Engine.Particles;
using Game.Platform.Pools;

namespace Game.Match.Effects;

/// <summary>Pool of lists for the particle systems of effects, shared by all templates. Exists only while there are templates.</summary>
internal sealed class ParticleListCache
{
    private const int Capacity = 32;

    private ObjectPool<List<ParticleSystem>>? _lists;
    private int _users;

    public void Enter()
    {
        if (_users++ > 0)
            return;

        _lists = new ObjectPool<List<ParticleSystem>>(static () => new List<ParticleSystem>(Capacity));
        _lists.Allocate(Capacity);
    }

    public void Leave()
    {
        if (--_users == 0)
            _lists = null;
    }

    public List<ParticleSystem> Get() => _lists?.Get() ?? throw new ObjectDisposedException(nameof(ParticleSystemRootNode));

    /// <summary>Takes a list back. If the last template is already gone, the list is dropped.</summary>
    public void Add(List<ParticleSystem> list) => _lists?.Add(list);
}
