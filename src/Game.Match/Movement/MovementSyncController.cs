using Engine.Network;
using Game.Match.Simulation;
using Game.Platform.Objects;
using Game.Platform.Reporting;

namespace Game.Match.Movement;

/// <summary>Sends the positions of characters to the clients that observe them, in every tick.</summary>
/// <remarks>A match has one, on an object of its own that every client observes.</remarks>
[Spawned("MovementSync")]
public sealed partial class MovementSyncController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private partial NetworkSession Session { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }
    [Dependency] private partial NetworkServer Server { get; }

    [Dependency] private partial SyncNews News { get; }

    /// <summary>Additional ticks of recent positions for a character that comes into sight, beyond those that the client shows.</summary>
    private const int TicksRepeated = 4;

    /// <summary>Seconds of silence after which an update is not used as a ping: it was held up by the network or by a slow frame.</summary>
    private const double LongestSilence = 0.25;

    private readonly Dictionary<SceneObject, SyncedPlayer> _players = [];
    private readonly Dictionary<NetworkConnection, SyncObserver> _observers = [];
    private readonly List<NetworkConnection> _removeInvalidConnectionList = [];
    private double _heardAt;
    private bool _wasSilent;

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        if (!IsServer)
        {
            MeasureLoss();
            return;
        }

        foreach (var observer in _observers.Values)
            observer.BeginTick();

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

        var isNewest = NoteUpdate(tick);
        if (!HasWaited())
            Core.GameLoop.ReceivePing(Session.Time - time);

        if (isNewest)
            News.Current++;

        foreach (var state in states.States)
        {
            if (Session.Find(state.PlayerNetId) is { } identity && identity.GetComponent<MovementController>() is { } movement)
                movement.OnServerStateChange(state.PlayerState);
        }
    }

    /// <summary>Whether the updates of the present frame were held up, so that they do not tell the latency.</summary>
    private bool HasWaited()
    {
        var now = Runtime.Current.Time.UnscaledNow;
        if (now > _heardAt)
            (_wasSilent, _heardAt) = (now - _heardAt > LongestSilence, now);

        return _wasSilent;
    }

    private SyncedPlayer? Find(SceneObject sceneObject)
    {
        // A pooled creature comes back as the same object with another id, and must not inherit the path of the one before.
        if (_players.TryGetValue(sceneObject, out var known) && (!known.Movement.Exists() || known.NetId == known.Movement.NetId))
            return known.Movement.Exists() ? known : null;

        return sceneObject.GetComponent<MovementController>() is { } movement ? _players[sceneObject] = new SyncedPlayer(movement) : null;
    }

    private void Collect(SyncedPlayer player)
    {
        var movement = player.Movement;
        if (player.IsComingOut)
            ShowToNewcomers(player);

        var own = new SyncState(movement.NetId, movement.GetState(isSelf: true));
        var other = new SyncState(movement.NetId, player.Remember());
        foreach (var connection in movement.Identity.Observers)
        {
            var observer = Find(connection);
            var states = observer.States.States;
            if (connection == movement.Connection)
            {
                states.Add(own);
                continue;
            }

            // The local client of a host uses the server's own characters.
            var isKnown = connection.IsLocal || observer.Viewer.MayKnow(player.Visibility, !movement.Identity.IsUnseenBy(connection));
            var sight = player.Absences.Look(connection, isKnown, Tick);
            movement.Identity.SetSeenBy(connection, sight != Absences.Sight.Lost);
            if (sight == Absences.Sight.Lost)
                continue;

            if (sight == Absences.Sight.FoundAgain)
            {
                player.AddRecent(states, observer.Viewer.TicksBehind + TicksRepeated);
            }
            else
            {
                foreach (var bend in player.Bends)
                    states.Add(new SyncState(movement.NetId, bend));
            }

            states.Add(other);
        }
    }

    /// <summary>Sends a character that was hidden to clients that have come near in the meantime, and do not have it yet.</summary>
    private void ShowToNewcomers(SyncedPlayer player)
    {
        foreach (var (connection, observer) in _observers)
        {
            if (player.Movement.Identity.Observers.Contains(connection) || !player.Proximity.Exists() || !player.Proximity.IsNear(connection) || !observer.Viewer.MayKnow(player.Visibility))
                continue;

            Server.RebuildObservers(player.Movement.Identity);
            return;
        }
    }

    private SyncObserver Find(NetworkConnection connection)
    {
        if (!_observers.TryGetValue(connection, out var observer))
        {
            _observers.Add(connection, observer = new SyncObserver(connection));
        }

        return observer;
    }

    private void SendStates()
    {
        var now = Session.Time;
        foreach (var (connection, observer) in _observers)
        {
            if (connection is { IsConnected: true, IsReady: true })
                TargetRpcSyncPositions(connection, observer.States, Tick, now);
            else
                _removeInvalidConnectionList.Add(connection);

            observer.States.States.Clear();
        }

        foreach (var gone in _removeInvalidConnectionList)
        {
            _observers.Remove(gone);
            foreach (var player in _players.Values)
                player.Absences.Forget(gone);
        }

        _removeInvalidConnectionList.Clear();
    }
}
