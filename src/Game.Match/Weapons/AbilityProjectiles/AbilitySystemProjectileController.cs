using Engine.Network;
using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows the projectiles that the ability graphs of its player send. Each then flies by itself, and is reused after its arrival.</summary>
public sealed partial class AbilitySystemProjectileController : GameNetworkBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>A projectile that was hit before this share of its path is shown up to its end.</summary>
    private const float ShortestPathShare = 0.2f;

    /// <summary>The number of ids to remember, so that a late message does not show a projectile twice.</summary>
    private const int MostRecentIds = 16;

    /// <summary>The look of the projectiles, unless the player's skin has one.</summary>
    [Field] private BaseAbilityProjectileRenderer? _projectileTemplate;

    private readonly Stack<BaseAbilityProjectileRenderer> _idle = [];
    private readonly Dictionary<int, BaseAbilityProjectileRenderer> _flying = [];
    private readonly Queue<int> _recent = new(MostRecentIds);
    private DynamicSkinController? _skin;

    /// <summary>Shows a projectile, on this client or, from a dedicated server, on all clients that do not know it yet.</summary>
    /// <param name="id">The id of the projectile, the same on all machines.</param>
    /// <param name="properties">The path and speed of the projectile.</param>
    public void InstantiateProjectile(int id, AbilitySystemProjectileProperties properties)
    {
        if (IsClient)
            SetupProjectile(id, properties);
        else
            RpcInstantiateProjectile(properties, id);
    }

    /// <summary>On the server, ends a projectile on all clients after a share of its path.</summary>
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
        // The projectiles are no children of this object, and would remain in the scene.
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

        if (_recent.Count == MostRecentIds)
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
        projectile.Hit(pathPercentage <= ShortestPathShare ? end : start + (end - start) * Math.Clamp(pathPercentage, 0, 1));
    }
}
