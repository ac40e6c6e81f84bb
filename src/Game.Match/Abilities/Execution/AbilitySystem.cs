using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Runs the ability graphs of one player, on the server and on every client that shows the player.</summary>
public sealed partial class AbilitySystem : GameNetworkBehaviour, IGameFixedUpdateObserver, ILake, IShootable, IBuilding
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private AbilitySystemConfig _config = null!;
    private PlayerLatencyController? _latencyController;

    /// <summary>The player that this program plays; 0 until it is known.</summary>
    public uint MainPlayerID => MainPlayer is { Behaviour: var player } && player.Exists() ? player.NetId : 0;

    public PlayerController? Controller { get; private set; }

    public MovementController? MovementController { get; private set; }

    public HealthController? HealthController { get; private set; }

    public GameInventoryController? InventoryController { get; private set; }

    public StatusSystem? StatusSystem { get; private set; }

    /// <summary>The player is under a roof.</summary>
    public bool IsInsideBuilding { get; private set; }

    public bool IsActive(int id) => _dynamicInstances.ContainsKey(id);

    public bool IsActive(AbilityGraphItem abilityGraph) => abilityGraph.IsDynamic && IsActive(abilityGraph.Id);

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId)
    {
        foreach (var instance in _dynamicInstances.Values)
        {
            if (instance.AbilityGraph.CancelOnShoot)
                instance.CancelAbility();
        }
    }

    public void StartSwimming() => CancelOnWater();

    public void StopSwimming()
    {
    }

    public void StartUnderWater() => CancelOnWater();

    public void StopUnderWater(bool isGoingToGround)
    {
    }

    public void OnEnterBuilding() => IsInsideBuilding = true;

    public void OnExitBuilding() => IsInsideBuilding = false;

    protected override void AwakeCallback()
    {
        Controller = GetComponent<PlayerController>();
        MovementController = GetComponent<MovementController>();
        HealthController = GetComponent<HealthController>();
        InventoryController = GetComponent<GameInventoryController>();
        StatusSystem = GetComponent<StatusSystem>();
        _latencyController = GetComponent<PlayerLatencyController>();
    }

    protected override void StartCallback() => _config = GameCore.Config.Find<AbilitySystemConfig>()!;

    /// <summary>What the player has thrown goes with him.</summary>
    protected override void OnDestroy()
    {
        while (_runningInstances.CountMain() > 0)
            End(_runningInstances.DequeueMain(), finished: false);

        base.OnDestroy();
    }

    private void CancelOnWater()
    {
        foreach (var instance in _dynamicInstances.Values)
        {
            if (instance.AbilityGraph.CancelOnWater)
                instance.CancelAbility();
        }
    }
}
