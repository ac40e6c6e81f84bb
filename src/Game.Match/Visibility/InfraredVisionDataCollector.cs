using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Objects;

namespace Game.Match.Visibility;

/// <summary>Sends the objects nearby to a player with infrared vision, and to those who watch him, twice a second.</summary>
[Reusable]
public sealed partial class InfraredVisionDataCollector : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int MostColliders = 1000;
    private const int DelayBetweenUpdatesInTicks = GameConstants.TicksPerSecond / 2;

    private readonly List<InfraredNetworkData> _batch = [];
    private Collider[] _overlapResults = [];
    private HealthController? _healthController;
    private PlayerController? _playerController;
    private int _lastUpdateTick;

    private InfraredNetworkData[] _data = [];
    private bool _isDataOnClientUpdated;

    /// <summary>On the server, starts to collect objects for a player, as long as the player's map shows them.</summary>
    public void Setup(PlayerController playerController)
    {
        if (!ServerOnly())
            return;

        _playerController = playerController;
        _healthController = playerController.GetComponent<HealthController>();
        if (_overlapResults.Length == 0)
            _overlapResults = new Collider[MostColliders];
    }

    /// <summary>On the client, the received objects; null when none have arrived since the last call.</summary>
    public IReadOnlyList<InfraredNetworkData>? GetData()
    {
        if (!ClientOnly() || !_isDataOnClientUpdated)
            return null;

        _isDataOnClientUpdated = false;
        return _data;
    }

    public void FixedUpdateLoop()
    {
        if (!_playerController.Exists()
            || !_playerController.MiniMapModifier.IsInfraredVisionEnabled
            || (_healthController.Exists() && _healthController.IsDead())
            || Tick - _lastUpdateTick < DelayBetweenUpdatesInTicks)
            return;

        _lastUpdateTick = Tick;

        // Bots have no map to look at, but they may be watched.
        var viewers = PlayerSpectatorController.FindViewers(_playerController).ToArray();
        if (viewers.Length == 0)
            return;

        _batch.Clear();
        if (GameCore.MatchReferee is { State: MatchState.Running })
            CollectNear(_playerController);
        else
            CollectDroppables(_playerController);

        if (_batch.Count == 0)
            return;

        InfraredNetworkData[] data = [.. _batch];
        foreach (var viewer in viewers)
            TargetUpdateInfraredData(viewer, data);
    }

    [TargetCall(Channel = 3)] private partial void TargetUpdateInfraredData(NetworkConnection viewer, InfraredNetworkData[] data);

    private void OnTargetUpdateInfraredData(InfraredNetworkData[] data)
    {
        _data = data;
        _isDataOnClientUpdated = true;
    }

    private void CollectNear(PlayerController player)
    {
        var mask = GameplayHelper.CombineMask(GameplayHelper.DroppableMask, GameplayHelper.PlayerMask);
        var count = Physics.OverlapSphere(Transform.Position, player.MiniMapModifier.InfraredRadius, _overlapResults, mask);
        foreach (var collider in _overlapResults.AsSpan(0, count))
            Collect(collider.SceneObject, player);
    }

    private void CollectDroppables(PlayerController player)
    {
        foreach (var droppable in SceneObjectContainer.GetSceneObjectsWithTag("Droppable"))
            Collect(droppable, player);
    }

    private void Collect(SceneObject sceneObject, PlayerController player)
    {
        if (sceneObject.GetComponent<IInfraredData>() is { } seen && seen.IsDataValid(player))
            _batch.Add(new InfraredNetworkData(seen.GetNetId(), seen.IsPlayer(), seen.IsGuard(), seen.GetHealthPercentage(), seen.GetProfile(), seen.GetPosition()));
    }
}
