using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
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

    private const double SecondsBetweenOffers = 1;
    private const double SecondsBetweenLooks = 5;

    private readonly Runtime _runtime;
    private readonly IClusterServerInterface _cluster;
    private readonly IRoomManager _room;
    private readonly string _guestMode;
    private readonly KeptResults _results;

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

        _runtime.Set(_results = new KeptResults(Path.Combine(_runtime.Options.PersistentFolder, "results")));
        Server = new ServerDelegate(cluster, room, program.Matches);
        Server.Ready += () => Offer().Forget();
    }

    public ServerDelegate Server { get; }

    /// <summary>Runs on the thread that calls, until the program quits or this server cannot go on.</summary>
    /// <returns>Why it could not; empty when it had to end.</returns>
    public string Run()
    {
        Server.Start().Forget();
        KeepOffering().Forget();
        SendResults().Forget();
        var pacer = new FramePacer(_runtime);
        while (!_runtime.IsQuitting && !Server.IsDone)
        {
            _runtime.Time.FrameCap = Server.HasClients ? FramesPerSecond : IdleFramesPerSecond;
            _runtime.Frame(pacer.WaitForNext());
        }

        Server.Stop();
        return _room.ShouldExitReason;
    }

    /// <summary>A metagame server that has begun anew learns of the room in this way, and one that hears nothing looks whether it is still there.</summary>
    private async Task KeepOffering()
    {
        while (!_runtime.IsQuitting)
        {
            await GameTask.Delay(SecondsBetweenOffers, Clock.Unscaled);
            if (Server.IsOpen)
                await Offer();
        }
    }

    /// <summary>Another match server on this machine may have ended before anybody heard how its players did.</summary>
    private async Task SendResults()
    {
        while (!_runtime.IsQuitting)
        {
            await _results.SendRest(IMatchRemote.Over(_cluster));
            await GameTask.Delay(SecondsBetweenLooks, Clock.Unscaled);
        }
    }

    private async Task Offer()
    {
        var defines = _runtime.Get<ServerDefines>();
        uint port = defines.ServerPort;
        var room = Server.DescribeRoom();
        room.Match = new DataMatchInfo
        {
            MatchId = GameNetworkServer.CurrentMatchId,
            Address = $"{(defines.IsLoopback ? "127.0.0.1" : defines.ServerHost)}:{port}",
            GameMode = _guestMode,
            Ports = { new PortInfo { Port = port, Protocol = "UDP" }, new PortInfo { Port = port, Protocol = "TCP" } },
        };
        try
        {
            await IRoomRemote.Over(_cluster).OfferRoom(room);
        }
        catch (RequestException)
        {
            // The next word may get through.
        }
    }
}
