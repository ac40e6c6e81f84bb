using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Match.Network;
using Protos;

namespace Thicket.Roles;

/// <summary>Hosts one match after the other, and offers each to the server of accounts.</summary>
internal sealed class MatchServer
{
    private const int FramesPerSecond = 60;

    /// <summary>Enough to notice who knocks; a match that runs on without players takes several steps in a frame.</summary>
    private const int IdleFramesPerSecond = 5;

    /// <summary>Seconds after which players have come who were sent here, or never will.</summary>
    private const int LongestWay = 30;

    private readonly Runtime _runtime;
    private readonly IClusterServerInterface _cluster;
    private readonly IRoomManager _room;
    private readonly string _guestMode;
    private readonly Dictionary<string, string> _tags;
    private Task? _farewell;

    /// <param name="room">Who looks after the room.</param>
    /// <param name="guestMode">What is played by guests who come here first; empty when none may.</param>
    public MatchServer(MatchProgram program, IClusterServerInterface cluster, IRoomManager room, string guestMode)
    {
        (_runtime, _cluster, _room, _guestMode) = (program.Runtime, cluster, room, guestMode);

        // Without a scheduler, nobody starts this server again after its last match.
        var defines = _runtime.Get<ServerDefines>();
        if (!defines.TollanEnabled && Environment.GetEnvironmentVariable("REINITIALIZE_LIMIT") is null)
            defines.ReinitializeLimit = int.MaxValue;

        // Its players have no other place to go until the match is over.
        if (Environment.GetEnvironmentVariable("RECONNECT_AS_SPECTATOR") is null)
            defines.ReconnectAsSpectator = true;

        _tags = new Dictionary<string, string> { ["stack"] = defines.RoomStack, ["pod_name"] = Environment.MachineName };
        if (defines.StatsdEnabled)
            MetricsReporters.Add(CreateStatsd(defines));

        Server = new ServerDelegate(cluster, room, program.Matches);
        Server.Ready += Offer;
    }

    public ServerDelegate Server { get; }

    /// <summary>Opens no further match, and ends after the one that runs. Any thread may ask for it.</summary>
    public void Leave() => _room.ScheduleTermination("The server was told to end");

    /// <summary>Runs on the thread that calls, until the program quits, or this server is to end or cannot go on.</summary>
    /// <returns>Why it cannot; empty when it was to end.</returns>
    public string Run()
    {
        Server.Start().Forget();
        var pacer = new FramePacer(_runtime);
        while (!_runtime.IsQuitting && !(Server.IsDone && _farewell is { IsCompleted: true }))
        {
            if (_room.ShouldExit)
                _farewell ??= Withdraw();

            _runtime.Time.FrameCap = Server.HasClients ? FramesPerSecond : IdleFramesPerSecond;
            var seconds = pacer.WaitForNext();
            _runtime.Frame(seconds);
            MetricsReporters.ReportSummary("frame_time", _tags, seconds);
        }

        Server.Stop();
        return Server.Failure;
    }

    private static StatsdMetricsReporter CreateStatsd(ServerDefines defines)
    {
        var address = defines.StatsdAddr;
        var colon = address.LastIndexOf(':');
        if (colon < 0 || !ushort.TryParse(address.AsSpan(colon + 1), out var port))
            throw new FormatException($"STATSD_ADDR is \"{address}\", which names no host and port.");

        var tags = new Dictionary<string, string> { ["game"] = defines.GameId, ["serverType"] = "game", ["stack"] = defines.RoomStack };
        return new StatsdMetricsReporter(address[..colon], port, defines.StatsdPrefix, tags);
    }

    /// <summary>Lets nobody else be sent here, and waits for those who were.</summary>
    private async Task Withdraw()
    {
        _room.SetRoomStatus(RoomStatus.Terminating);
        if (!Server.IsFree || Server.Failure.Length > 0)
            return;

        try
        {
            await IRoomRemote.Over(_cluster).WithdrawRoom(new DefaultArgs { Parameter = GameNetworkServer.CurrentMatchId });
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.Conflict)
        {
            for (var seconds = 0; seconds < LongestWay && Server.IsFree; seconds++)
                await GameTask.Delay(1, Clock.Unscaled);
        }
        catch (Exception)
        {
            // Nobody who does not answer can send players here.
        }
    }

    private void Offer()
    {
        var defines = _runtime.Get<ServerDefines>();
        uint port = defines.ServerPort;
        IRoomRemote.Over(_cluster).OfferRoom(new DataMatchInfo
        {
            MatchId = GameNetworkServer.CurrentMatchId,
            Address = $"{(defines.IsLoopback ? "127.0.0.1" : "")}:{port}",
            GameMode = _guestMode,
            Ports = { new PortInfo { Port = port, Protocol = "UDP" }, new PortInfo { Port = port, Protocol = "TCP" } },
        }).Forget();
    }
}
