using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Match.Network;
using Protos;

namespace Thicket.Serve;

/// <summary>Tells the server of accounts of a match server's room, for as long as players may be sent there.</summary>
/// <remarks>
/// Every change is told at once, since whoever has left one match wants to be in the next. In a cluster, all is told again and again: a server of
/// accounts that has begun anew learns of the room in this way, and one that hears nothing looks whether it is still there.
/// </remarks>
internal sealed class RoomOffer
{
    private const double SecondsBetweenLooks = 0.25;
    private const double SecondsBetweenOffers = 1;

    /// <summary>Seconds after which players have come who were sent here, or never will.</summary>
    private const int LongestWay = 30;

    /// <summary>Seconds without an answer that somebody should know of.</summary>
    private const double LongestSilence = 5;

    private readonly Runtime _runtime;
    private readonly IClusterServerInterface _cluster;
    private readonly ServerDelegate _server;
    private readonly string _guestMode;
    private bool _isWithdrawn;
    private (DataRoom Room, object? Connection, double Time)? _told;
    private double _silentFrom = double.MaxValue;
    private bool _isSilent;

    /// <param name="guestMode">What is played by guests who come here first; empty when none may.</param>
    public RoomOffer(Runtime runtime, IClusterServerInterface cluster, ServerDelegate server, string guestMode)
    {
        (_runtime, _cluster, _server, _guestMode) = (runtime, cluster, server, guestMode);
        server.Ready += () => Send().Forget();
    }

    public async Task Keep()
    {
        while (!_runtime.IsQuitting)
        {
            await GameTask.Delay(SecondsBetweenLooks, Clock.Unscaled);
            if (_server.IsOpen && !(_isWithdrawn && _server.IsFree) && IsDue())
                await Send();
        }
    }

    /// <summary>Lets nobody else be sent here, and waits for those who were.</summary>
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
            for (var seconds = 0; seconds < LongestWay && _server.IsFree; seconds++)
                await GameTask.Delay(1, Clock.Unscaled);
        }
        catch (Exception)
        {
            // Nobody who does not answer can send players here.
        }
    }

    /// <summary>There is something to tell, or to hear: while a match runs, players go on to others.</summary>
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
            // The next word may get through.
            Complain(exception.Message);
        }
    }

    private void Complain(string reason)
    {
        var now = Runtime.Current.Time.RealNow;
        _silentFrom = Math.Min(_silentFrom, now);
        if (_isSilent || now - _silentFrom < LongestSilence)
            return;

        _isSilent = true;
        ServerLog.LogWarning("The accounts do not answer: {reason}", reason);
    }
}
