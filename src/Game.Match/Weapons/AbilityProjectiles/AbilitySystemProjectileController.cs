using Engine.Network;
using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows what the ability graphs of its player throw. They say when; each thing then flies by itself, and what has arrived is thrown again.</summary>
public sealed partial class AbilitySystemProjectileController : GameNetworkBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>A shot that was hit so soon is shown to its end.</summary>
    private const float ShortestPath = 0.2f;

    /// <summary>So many are remembered for word of them that comes late.</summary>
    private const int MostRecent = 16;

    /// <summary>What they look like, unless the player's skin brings a look.</summary>
    [Field] private BaseAbilityProjectileRenderer? _projectileTemplate;

    private readonly Stack<BaseAbilityProjectileRenderer> _idle = [];
    private readonly Dictionary<int, BaseAbilityProjectileRenderer> _flying = [];
    private readonly Queue<int> _recent = new(MostRecent);
    private DynamicSkinController? _skin;

    /// <summary>Lets one fly, here or, from a dedicated server, on all clients that do not know of it themselves.</summary>
    /// <param name="id">The same on all sides.</param>
    /// <param name="properties">From where, where to and how fast.</param>
    public void InstantiateProjectile(int id, AbilitySystemProjectileProperties properties)
    {
        if (IsClient)
            SetupProjectile(id, properties);
        else
            RpcInstantiateProjectile(properties, id);
    }

    /// <summary>On the server, ends one for everybody after a share of its way.</summary>
    public void NotifyHit(int id, float pathPercentage)
    {
        if (IsServer)
            RpcHit(id, pathPercentage);
    }

    protected override void StartCallback()
    {
        _skin = GetComponent<DynamicSkinController>();
        if (_skin.Exists())
            _skin.Setup();
    }

    protected override void OnDestroy()
    {
        // They fly on their own and would stay behind.
        foreach (var projectile in _idle.Concat(_flying.Values))
        {
            if (projectile.Exists())
                projectile.SceneObject.Destroy();
        }

        base.OnDestroy();
    }

    [ClientCall(Channel = 2)] private partial void RpcInstantiateProjectile(AbilitySystemProjectileProperties properties, int id);

    [ClientCall(Channel = 2)] private partial void RpcHit(int id, float pathPercentage);

    private void SetupProjectile(int id, AbilitySystemProjectileProperties properties)
    {
        if (_recent.Contains(id))
            return;

        if (_recent.Count == MostRecent)
            _recent.Dequeue();

        _recent.Enqueue(id);
        var projectile = _idle.TryPop(out var idle) ? idle : Create();
        if (!projectile.Exists())
            return;

        _flying.Add(id, projectile);
        var viewer = MainPlayer?.Behaviour;
        projectile.Launch(
            properties with { FinalPosition = properties.InitialPosition + properties.Direction * properties.MaxRange, MainPlayerNetId = viewer.Exists() ? viewer.NetId : 0 },
            () => Return(id, projectile));
    }

    private BaseAbilityProjectileRenderer? Create()
    {
        var dressed = _skin.Exists() ? _skin.Instantiate<BaseAbilityProjectileRenderer>() : null;
        return dressed.Exists() ? dressed : _projectileTemplate.Exists() ? _projectileTemplate.SceneObject.Instantiate().GetComponent<BaseAbilityProjectileRenderer>() : null;
    }

    private void Return(int id, BaseAbilityProjectileRenderer projectile)
    {
        _flying.Remove(id);
        _idle.Push(projectile);
    }

    private void OnRpcInstantiateProjectile(AbilitySystemProjectileProperties properties, int id) => SetupProjectile(id, properties);

    private void OnRpcHit(int id, float pathPercentage)
    {
        if (!_flying.TryGetValue(id, out var projectile))
            return;

        var (start, end) = (projectile.Properties.InitialPosition, projectile.Properties.FinalPosition);
        projectile.Hit(pathPercentage <= ShortestPath ? end : start + (end - start) * Math.Clamp(pathPercentage, 0, 1));
    }
}
