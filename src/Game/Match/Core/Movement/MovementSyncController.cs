/*
 * On the server, each tick gathers the players' states into one list per observing connection and
 * sends each connection its own list. On a client, the same loop only measures loss, and the
 * arriving call passes each state to the matching MovementController. The lists stay in a
 * dictionary between ticks and are emptied after sending.
 */
using Engine;
using Engine.Network;
using Game.Foundation;

namespace Game.Match.Core;

/// <summary>Tells every client in every tick where the characters are that it observes.</summary>
/// <remarks>A match has one, on an object of its own that every client observes.</remarks>
public sealed partial class MovementSyncController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private readonly Dictionary<SceneObject, MovementController> _cachedMovements = [];
    private readonly Dictionary<SceneObject, TimeMachineTransformController> _cachedTimeMachine = [];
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
        // The age of the update: sent at 10.00 and handled at 10.05 gives 0.05.
        GameCore.Instance!.GameLoop.ReceivePing(network.Time - time);
        foreach (var state in states.States)
        {
            // Ids that this client doesn't know are skipped.
            if (network.Find(state.PlayerNetId) is { } identity && identity.GetComponent<MovementController>() is { } movement)
                movement.OnServerStateChange(state.PlayerState);
        }
    }

    /// <summary>
    /// Only successful look-ups are cached, so a component added later is still found.
    /// </summary>
    private static T? Find<T>(Dictionary<SceneObject, T> cache, SceneObject player) where T : Component
    {
        if (cache.TryGetValue(player, out var known))
            return known.Exists() ? known : null;

        if (player.GetComponent<T>() is not { } found)
            return null;

        cache.Add(player, found);
        return found;
    }

    private void Collect(SceneObject player)
    {
        // Without a movement component or a net id, the player is left out of this tick.
        if (Find(_cachedMovements, player) is not { NetId: > 0 } movement)
            return;

        // The owner compares by input, the others by tick: in tick 100 the others get 99, the
        // owner perhaps 97, its newest input.
        var own = new SyncState(movement.NetId, movement.GetState(isSelf: true));
        var other = new SyncState(movement.NetId, movement.GetState(isSelf: false));
        foreach (var observer in movement.Identity.Observers)
            ListOf(observer).States.Add(observer == movement.Connection ? own : other);

        // Takes the state numbered by match tick, not by the owner's input.
        var timeMachine = Find(_cachedTimeMachine, player);
        if (timeMachine.Exists())
            timeMachine.AddState(new TransformState(other.PlayerState.Position, other.PlayerState.Tick));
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

            // Emptied whether sent or not, or the next tick would add to old states.
            states.States.Clear();
        }

        // Removed only now, so that the dictionary doesn't change while it is enumerated.
        foreach (var gone in _removeInvalidConnectionList)
            _observerLists.Remove(gone);

        _removeInvalidConnectionList.Clear();
    }
}
