using Engine;
using Engine.Network;
using Game.Foundation;

namespace Game.Match.Core;

/// <summary>Tells every client after every tick where the characters are that it observes.</summary>
/// <remarks>A match has one, on an object of its own that every client observes.</remarks>
public sealed partial class MovementSyncController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    private readonly Dictionary<SceneObject, MovementController> _cachedMovements = [];
    private readonly Dictionary<SceneObject, TimeMachineTransformController> _cachedTimeMachine = [];
    private readonly Dictionary<NetworkConnection, SyncStateList> _observerLists = [];
    private readonly List<NetworkConnection> _removeInvalidConnectionList = [];
    private int _lastTickSent;

    private static IReadOnlyList<SceneObject> Players => SceneObjectContainer.GetSceneObjectsWithTag("Player");

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        if (IsServer)
            RememberPositions();
        else
            MeasureLoss();
    }

    /// <summary>The frame's messages leave after this: what the ticks just gave need not wait for the next one.</summary>
    public void UpdateLoop()
    {
        if (!IsServer || _lastTickSent == Tick)
            return;

        _lastTickSent = Tick;
        var players = Players;
        for (var i = 0; i < players.Count; i++)
            Collect(players[i]);

        SendStates();
    }

    [TargetCall(Channel = 1)]
    public partial void TargetRpcSyncPositions(NetworkConnection connection, SyncStateList states, int tick, double time);

    private void OnTargetRpcSyncPositions(SyncStateList states, int tick, double time)
    {
        if (IsServer)
            return;

        NoteUpdate(tick);
        var network = Runtime.Current.Get<NetworkSession>();
        GameCore.Instance!.GameLoop.ReceivePing(network.Time - time);
        foreach (var state in states.States)
        {
            if (network.Find(state.PlayerNetId) is { } identity && identity.GetComponent<MovementController>() is { } movement)
                movement.OnServerStateChange(state.PlayerState);
        }
    }

    private static T? Find<T>(Dictionary<SceneObject, T> cache, SceneObject player) where T : Component
    {
        if (cache.TryGetValue(player, out var known))
            return known;

        var found = player.GetComponent<T>();
        if (found.Exists())
            cache.Add(player, found);

        return found;
    }

    /// <summary>Feeds lag compensation with where everybody was when the tick began.</summary>
    private void RememberPositions()
    {
        var players = Players;
        for (var i = 0; i < players.Count; i++)
        {
            var movement = Find(_cachedMovements, players[i]);
            var timeMachine = Find(_cachedTimeMachine, players[i]);
            if (!movement.Exists() || !timeMachine.Exists())
                continue;

            var state = movement.GetState(isSelf: false);
            timeMachine.AddState(new TransformState(state.Position, state.Tick));
        }
    }

    private void Collect(SceneObject player)
    {
        var movement = Find(_cachedMovements, player);
        if (!movement.Exists() || movement.NetId == 0)
            return;

        var own = new SyncState(movement.NetId, movement.GetStateAfter(Tick, isSelf: true));
        var others = new SyncState(movement.NetId, movement.GetStateAfter(Tick, isSelf: false));
        foreach (var observer in movement.Identity.Observers)
            ListOf(observer).States.Add(observer == movement.Connection ? own : others);
    }

    private SyncStateList ListOf(NetworkConnection observer)
    {
        if (!_observerLists.TryGetValue(observer, out var states))
            _observerLists.Add(observer, states = new SyncStateList());

        return states;
    }

    private void SendStates()
    {
        var now = Runtime.Current.Get<NetworkSession>().Time;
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
