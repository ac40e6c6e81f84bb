using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Protos;

namespace Thicket.Serve;

/// <summary>Hosts one match after the other, and offers each to the server of accounts.</summary>
internal sealed class MatchServer
{
    /// <summary>One begins with each tick, and one takes in between what players send. Each wakes the program anew, which costs a machine with many servers the most.</summary>
    private const int FramesPerSecond = 2 * GameConstants.TicksPerSecond;

    /// <summary>Enough to notice who knocks; a match that runs on without players takes several steps in a frame.</summary>
    private const int IdleFramesPerSecond = 5;

    private const double SecondsBetweenLooks = 5;

    private readonly Runtime _runtime;
    private readonly IClusterServerInterface _cluster;
    private readonly IRoomManager _room;
    private readonly RoomOffer _offer;
    private readonly KeptResults _results;
    private readonly Dictionary<string, string> _tags;
    private Task? _farewell;

    /// <param name="room">Who looks after the room.</param>
    /// <param name="guestMode">What is played by guests who come here first; empty when none may.</param>
    public MatchServer(MatchProgram program, IClusterServerInterface cluster, IRoomManager room, string guestMode)
    {
        (_runtime, _cluster, _room) = (program.Runtime, cluster, room);

        // Without a scheduler, nobody starts this server again after its last match.
        var defines = _runtime.Get<ServerDefines>();
        if (!defines.TollanEnabled && Environment.GetEnvironmentVariable("REINITIALIZE_LIMIT") is null)
            defines.ReinitializeLimit = int.MaxValue;

        // Its players have no other place to go until the match is over.
        if (Environment.GetEnvironmentVariable("RECONNECT_AS_SPECTATOR") is null)
            defines.ReconnectAsSpectator = true;

        _runtime.Set(_results = KeptResults.Open(_runtime.Options.PersistentFolder, defines));
        _tags = new Dictionary<string, string> { ["stack"] = defines.RoomStack, ["pod_name"] = Environment.MachineName };
        if (defines.StatsdEnabled)
            MetricsReporters.Add(StatsdMetricsReporter.Create(defines, Membership.MatchServer));

        Server = new ServerDelegate(cluster, room, program.Matches);
        _offer = new RoomOffer(_runtime, cluster, Server, guestMode);
    }

    public ServerDelegate Server { get; }

    /// <summary>Opens no further match, and ends after the one that runs. Any thread may ask for it.</summary>
    public void Leave() => _room.ScheduleTermination("The server was told to end");

    /// <summary>Opens the first match as soon as the accounts are there.</summary>
    public void Begin()
    {
        Server.Start().Forget();
        _offer.Keep().Forget();
        SendResults().Forget();
    }

    /// <summary>Runs on the thread that calls, until the program quits, or this server is to end or cannot go on.</summary>
    /// <returns>Why it cannot; empty when it was to end.</returns>
    public string Run()
    {
        Begin();
        var pacer = new FramePacer(_runtime);
        while (!_runtime.IsQuitting && !(Server.IsDone && _farewell is { IsCompleted: true }))
        {
            if (_room.ShouldExit)
                _farewell ??= Withdraw();

            _runtime.Time.FrameCap = Server.HasClients ? FramesPerSecond : IdleFramesPerSecond;
            if (GameCore.NextTick is { } tick)
                pacer.Meet(tick);

            var seconds = pacer.WaitForNext();
            _runtime.Frame(seconds);
            MetricsReporters.ReportSummary("frame_time", _tags, seconds);
        }

        Server.Stop();
        return Server.Failure;
    }

    private Task Withdraw()
    {
        ServerLog.LogInfo("No further match is played here: {reason}", _room.ShouldExitReason);
        _room.SetRoomStatus(RoomStatus.Terminating);
        return _offer.Withdraw();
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
}
