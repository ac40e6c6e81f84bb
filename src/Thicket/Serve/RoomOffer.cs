using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Match.Network;
using Protos;

namespace Thicket.Serve;

/// <summary>Offers a match server's room to the account server while players can join.</summary>
/// <remarks>
/// Every change is sent at once, because players who have left a match want to join the next one. In a cluster, the offer is also repeated regularly:
/// a restarted account server learns of the room in this way. If the offers stop, the account server checks whether the room still exists.
/// </remarks>
internal sealed class RoomOffer
{
    private const double SecondsBetweenLooks = 0.25;
    private const double SecondsBetweenOffers = 1;

    /// <summary>Seconds within which a player who was sent here connects, or never will.</summary>
    private const int SecondsToConnect = 30;

    /// <summary>Seconds without an answer before a warning is logged.</summary>
    private const double SecondsBeforeWarning = 5;

    private readonly Runtime _runtime;
    private readonly IClusterServerInterface _cluster;
    private readonly ServerDelegate _server;
    private readonly string _guestMode;
    private bool _isWithdrawn;
    private (DataRoom Room, object? Connection, double Time)? _told;
    private double _silentFrom = double.MaxValue;
    private bool _isSilent;

    /// <param name="guestMode">The game mode for guests who connect without an account. Empty if guests are refused.</param>
    public RoomOffer(Runtime runtime, IClusterServerInterface cluster, ServerDelegate server, string guestMode)
    {
        (_runtime, _cluster, _server, _guestMode) = (runtime, cluster, server, guestMode);
        server.Ready += () => Send().Forget();
    }

    public async Task Keep()
    {
        var movements = 0;
        while (!_runtime.IsQuitting)
        {
            // This match lets nobody in again who has left it. The account server has to know that before it looks for the player's next one.
            var end = _runtime.Time.UnscaledNow + SecondsBetweenLooks;
            await GameTask.Until(() => _server.Movements != movements || _runtime.Time.UnscaledNow >= end);
            movements = _server.Movements;
            if (_server.IsOpen && !(_isWithdrawn && _server.IsFree) && IsDue())
                await Send();
        }
    }

    /// <summary>Withdraws the offer, and waits for players who are already on their way.</summary>
    public async Task Withdraw()
    {
        _isWithdrawn = true;
        if (!_server.IsFree || _server.Failure.Length > 0)
            return;

        try
        {
            await IRoomRemote.Over(_cluster).WithdrawRoom(new DefaultArgs { Parameter = GameNetworkServer.CurrentMatchId });
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.Conflict)
        {
            for (var seconds = 0; seconds < SecondsToConnect && _server.IsFree; seconds++)
                await GameTask.Delay(1, Clock.Unscaled);
        }
        catch (Exception)
        {
            // An account server that does not answer cannot send players, either.
        }
    }

    /// <summary>
    /// Whether the room has changed or the last offer is too old. During a match, the response names players who have joined other matches.
    /// </summary>
    private bool IsDue() =>
        _told is not { } told
        || told.Connection != _cluster.Connection
        || !told.Room.Equals(Describe())
        || ((told.Connection == null || _server.IsMatchRunning) && Runtime.Current.Time.RealNow - told.Time >= SecondsBetweenOffers);

    private DataRoom Describe()
    {
        var defines = _runtime.Get<ServerDefines>();
        uint port = defines.ServerPort;
        var room = _server.DescribeRoom();
        room.Match = new DataMatchInfo
        {
            MatchId = GameNetworkServer.CurrentMatchId,
            Address = $"{(defines.IsLoopback ? "127.0.0.1" : defines.ServerHost)}:{port}",
            GameMode = _guestMode,
            Ports = { new PortInfo { Port = port, Protocol = "UDP" }, new PortInfo { Port = port, Protocol = "TCP" } },
        };
        return room;
    }

    private async Task Send()
    {
        var room = Describe();
        try
        {
            var (connection, time) = (_cluster.Connection, Runtime.Current.Time.RealNow);
            var answer = await IRoomRemote.Over(_cluster).OfferRoom(room);
            _told = (room, connection, time);
            if (_isSilent)
                ServerLog.LogWarning("The accounts answer again");

            (_isSilent, _silentFrom) = (false, double.MaxValue);
            if (room.Match.MatchId != GameNetworkServer.CurrentMatchId)
                return;

            foreach (var playerId in answer.GonePlayerIds)
                _server.Dismiss(playerId);
        }
        catch (RequestException exception)
        {
            // The next offer may succeed.
            Complain(exception.Message);
        }
    }

    private void Complain(string reason)
    {
        var now = Runtime.Current.Time.RealNow;
        _silentFrom = Math.Min(_silentFrom, now);
        if (_isSilent || now - _silentFrom < SecondsBeforeWarning)
            return;

        _isSilent = true;
        ServerLog.LogWarning("The accounts do not answer: {reason}", reason);
    }
}
