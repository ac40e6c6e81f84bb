/*
 * Passes the state of the connection to a remote match server to the metrics of the gameplay room,
 * whose events go on to analytics. Start registers this object as the client's observer and then
 * opens the room. From then on the callbacks report changes, while round trip time and loss are
 * handed over as functions to be read on demand. OnDestroy undoes the registration and stops the
 * room.
 */
using Engine.Network;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Platform.NetMetrics;
using Game.Platform.Reporting;

namespace Game.Screens.Hud;

/// <summary>Starts measuring the connection to the match server, and reports the result.</summary>
public sealed partial class ConnectionMetrics : Behaviour, IGameNetworkClientObserver
{
    private const NetMetricsGameRoom Room = NetMetricsGameRoom.Gameplay;

    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial NetMetricsSW Metrics { get; }
    [Dependency] private static partial NetworkClient Connection { get; }

    /// <summary>
    /// Stays null without a remote client, which tells OnDestroy that nothing was started.
    /// </summary>
    private GameNetworkClientRemote? _client;

    public void OnNetworkClientConnect(string address) => Metrics.ConnectionStateChanged(Room, isConnected: true);

    public void OnNetworkClientDisconnect(DisconnectReason reason) => Metrics.ConnectionStateChanged(Room, isConnected: false);

    public void OnNetworkClientError(MatchErrorType error) => Metrics.ConnectionStateChanged(Room, isConnected: false);

    protected override void Start()
    {
        if (!Core.Exists() || Core.Client is not GameNetworkClientRemote client)
            return;

        _client = client;
        client.AddObserver(this);
        var region = GameCore.MatchReferee is var referee && referee.Exists() ? referee.StartTime.RoomRegion : null;
        Metrics.Initialize(new NetMetricsClient(static () => Connection.RoundTripTime, GetLoss, Connected: () => client.IsConnected), Room, region ?? "default", client.MatchId);
        Metrics.AddListener(Room, Analytics.SendEvent);
    }

    protected override void OnDestroy()
    {
        if (_client == null)
            return;

        _client.RemoveObserver(this);
        Metrics.Stop(Room);
    }

    /// <summary>
    /// Returns -1 when there is no status manager, which keeps an unknown loss apart from a loss of
    /// 0.
    /// </summary>
    private int GetLoss() => Core.Exists() && Core.NetworkStatusManager is { } status ? status.GetCurrentLoss() : -1;
}
