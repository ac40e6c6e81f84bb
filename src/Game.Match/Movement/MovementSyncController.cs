using Engine.Network;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Movement;

/// <summary>Tells every client in every tick where the characters are that it observes.</summary>
/// <remarks>A match has one, on an object of its own that every client observes.</remarks>
[Spawned("MovementSync")]
public sealed partial class MovementSyncController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial NetworkSession Session { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    private readonly Dictionary<SceneObject, SyncedPlayer> _players = [];
    private readonly Dictionary<NetworkConnection, SyncStateList> _observerLists = [];
    private readonly List<NetworkConnection> _removeInvalidConnectionList = [];

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        if (!IsServer)
        {
            MeasureLoss();
            return;
        }

        var players = SceneObjectContainer.GetSceneObjectsWithTag("Player");
        for (var i = 0; i < players.Count; i++)
        {
            if (Find(players[i]) is { Movement.NetId: > 0 } player)
                Collect(player);
        }

        SendStates();
    }

    [TargetCall(Channel = 1)]
    public partial void TargetRpcSyncPositions(NetworkConnection connection, SyncStateList states, int tick, double time);

    private void OnTargetRpcSyncPositions(SyncStateList states, int tick, double time)
    {
        if (IsServer)
            return;

        NoteUpdate(tick);
        Core.GameLoop.ReceivePing(Session.Time - time);
        foreach (var state in states.States)
        {
            if (Session.Find(state.PlayerNetId) is { } identity && identity.GetComponent<MovementController>() is { } movement)
                movement.OnServerStateChange(state.PlayerState);
        }
    }

    private SyncedPlayer? Find(SceneObject sceneObject)
    {
        if (_players.TryGetValue(sceneObject, out var known))
            return known.Movement.Exists() ? known : null;

        if (sceneObject.GetComponent<MovementController>() is not { } movement)
            return null;

        var player = new SyncedPlayer(movement, sceneObject.GetComponent<TimeMachineTransformController>());
        _players.Add(sceneObject, player);
        return player;
    }

    private void Collect(SyncedPlayer player)
    {
        var movement = player.Movement;
        var own = new SyncState(movement.NetId, movement.GetState(isSelf: true));
        var other = new SyncState(movement.NetId, player.Remember());
        foreach (var observer in movement.Identity.Observers)
        {
            var states = ListOf(observer).States;
            if (observer == movement.Connection)
            {
                states.Add(own);
                continue;
            }

            foreach (var bend in player.Bends)
                states.Add(new SyncState(movement.NetId, bend));

            states.Add(other);
        }
    }

    private SyncStateList ListOf(NetworkConnection observer)
    {
        if (!_observerLists.TryGetValue(observer, out var states))
            _observerLists.Add(observer, states = new SyncStateList());

        return states;
    }

    private void SendStates()
    {
        var now = Session.Time;
        foreach (var (observer, states) in _observerLists)
        {
            if (observer is { IsConnected: true, IsReady: true })
                TargetRpcSyncPositions(observer, states, Tick, now);
            else
                _removeInvalidConnectionList.Add(observer);

            states.States.Clear();
        }

        foreach (var gone in _removeInvalidConnectionList)
            _observerLists.Remove(gone);

        _removeInvalidConnectionList.Clear();
    }
}
