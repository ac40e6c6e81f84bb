using Engine;
using Engine.Network;
using Game.Foundation;

namespace Game.Match.Core;

/// <summary>Tells every client after every tick where the characters are that it observes.</summary>
/// <remarks>A match has one, on an object of its own that every client observes.</remarks>
public sealed partial class MovementSyncController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    private readonly Dictionary<SceneObject, SyncedPlayer> _players = [];
    private readonly Dictionary<NetworkConnection, SyncStateList> _observerLists = [];
    private readonly List<NetworkConnection> _removeInvalidConnectionList = [];
    private int _lastTickSent;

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
        var players = SceneObjectContainer.GetSceneObjectsWithTag("Player");
        for (var i = 0; i < players.Count; i++)
        {
            if (Find(players[i]) is { Movement.NetId: > 0 } player)
                Collect(player);
        }

        SendStates();
    }

    [TargetCall(Channel = 1)]
    public partial void TargetRpcSyncPositions(NetworkConnection connection, SyncStateList states, double time);

    private void OnTargetRpcSyncPositions(SyncStateList states, double time)
    {
        if (IsServer)
            return;

        NoteUpdate(states.Tick);
        var network = Runtime.Current.Get<NetworkSession>();
        GameCore.Instance!.GameLoop.ReceivePing(network.Time - time);
        foreach (var state in states.States)
        {
            if (network.Find(state.PlayerNetId) is { } identity && identity.GetComponent<MovementController>() is { } movement)
                Tell(movement, state);
        }
    }

    private static void Tell(MovementController movement, in SyncState state)
    {
        if (state.LastStep.IsKnown)
            movement.OnServerStateChange(state.LastStep.Undo(state.PlayerState));

        movement.OnServerStateChange(state.PlayerState);
    }

    private void RememberPositions()
    {
        var players = SceneObjectContainer.GetSceneObjectsWithTag("Player");
        for (var i = 0; i < players.Count; i++)
        {
            if (Find(players[i]) is { } player)
                player.Remember();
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
        var (own, others) = player.Describe(Tick);
        foreach (var observer in player.Movement.Identity.Observers)
            ListOf(observer).States.Add(observer == player.Movement.Connection ? own : others);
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
            states.Tick = Tick;
            if (observer is { IsConnected: true, IsReady: true })
                TargetRpcSyncPositions(observer, states, now);
            else
                _removeInvalidConnectionList.Add(observer);

            states.States.Clear();
        }

        foreach (var gone in _removeInvalidConnectionList)
            _observerLists.Remove(gone);

        _removeInvalidConnectionList.Clear();
    }
}
