using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Cheats;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>The buffs and debuffs of a player, and the numbers that they change.</summary>
/// <remarks>
/// The server applies, counts and ends them. Clients hear of effects, stacks and values as they change; who joins a
/// running match catches up from the synchronised state.
/// </remarks>
public sealed partial class StatusSystem : GameNetworkBehaviour, IGameFixedUpdateObserver, IHit, IBiomeObserver
{
    [Dependency] private partial DebugOptionsCheats DebugOptionsCheats { get; }

    private readonly Dictionary<int, BehaviourStack> _statusStack = [];

    [Field] private StatusSystemConfig _config = null!;

    private HealthController? _healthController;
    private Collider? _collider;
    private bool _isOnWater;

    public PlayerController? Controller { get; set; }

    private ChangeHealthOrigin LastChangeHealthOrigin =>
        _healthController.Exists() ? _healthController.LastChangeHealthOrigin : ChangeHealthOrigin.Unknown;

    public bool HasBehaviourActive(int behaviourKey) =>
        _statusStack.TryGetValue(behaviourKey, out var stack) && stack.ActiveBehaviours.Count > 0;

    public bool HasBehaviourActiveBySource(int behaviourKey, uint sourceId)
    {
        if (!_statusStack.TryGetValue(behaviourKey, out var stack))
            return false;

        foreach (var instance in stack.ActiveBehaviours)
        {
            if (instance.SourceId == sourceId)
                return true;
        }

        return false;
    }

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer || hit.StatusShootArray is not { } shots)
            return;

        foreach (var shot in shots)
        {
            if (shot.ShootStatusBehaviour.Exists())
                Add(shot.ShootStatusBehaviour, shot.Duration, shot.SourceId, shot.Parameters, shot.EffectTypeOnPlayer);
        }
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => _isOnWater = newBiome == BiomeType.Water;

    protected override void AwakeCallback()
    {
        Controller = GetComponent<PlayerController>();
        _healthController = GetComponent<HealthController>();
        _collider = GetComponent<Collider>();
        _cheats = DebugOptionsCheats;
        _statusValues = [.. _config.StatusValues.Select(static value => value.DefaultValue)];
    }
}
