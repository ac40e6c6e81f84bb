using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Protos;

namespace Thicket.Serve;

/// <summary>Hosts matches one after the other, and offers each to the account server.</summary>
internal sealed class MatchServer
{
    /// <summary>
    /// Two frames for each tick: one that runs the tick, and one in between that receives input. Not more, because each wakes the program,
    /// which is the largest cost on a machine with many servers.
    /// </summary>
    private const int FramesPerSecond = 2 * GameConstants.TicksPerSecond;

    /// <summary>The frame rate without players, enough to notice new connections. A match without players runs several ticks in a frame.</summary>
    private const int IdleFramesPerSecond = 5;

    private const double SecondsBetweenLooks = 5;

    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(3);

    private readonly Runtime _runtime;
    private readonly IClusterServerInterface _cluster;
    private readonly IRoomManager _room;
    private readonly RoomOffer _offer;
    private readonly KeptResults _results;
    private readonly Dictionary<string, string> _tags;
    private Task? _farewell;

    /// <param name="room">The manager of the room.</param>
    /// <param name="guestMode">The game mode for guests who connect without an account. Empty if guests are refused.</param>
    public MatchServer(MatchProgram program, IClusterServerInterface cluster, IRoomManager room, string guestMode)
    {
        (_runtime, _cluster, _room) = (program.Runtime, cluster, room);

        // Without a scheduler, no other program would restart this server after its last match.
        var defines = _runtime.Get<ServerDefines>();
        if (!defines.TollanEnabled && Environment.GetEnvironmentVariable("REINITIALIZE_LIMIT") is null)
            defines.ReinitializeLimit = int.MaxValue;

        // The server's players have no other place until the match is over.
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

    /// <summary>Ends the server after the current match. Thread-safe.</summary>
    public void Leave(string reason = "The server was told to end") => _room.ScheduleTermination(reason);

    /// <summary>Opens the first match as soon as the account server is available.</summary>
    public void Begin()
    {
        Server.Start().Forget();
        Repeat(_offer.Keep).Forget();
        Repeat(SendResults).Forget();
    }

    /// <summary>Runs on the calling thread until the program quits, or until the server must end or cannot continue.</summary>
    /// <returns>The reason why the server cannot continue. Empty for a normal end.</returns>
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

        try
        {
            Server.Stop();
        }
        finally
        {
            // The account server of this program would otherwise keep sending players here.
            (_cluster as IAsyncDisposable)?.DisposeAsync().AsTask().Wait(LongestFarewell);
        }

        return Server.Failure;
    }

    private Task Withdraw()
    {
        ServerLog.LogInfo("No further match is played here: {reason}", _room.ShouldExitReason);
        _room.SetRoomStatus(RoomStatus.Terminating);
        return _offer.Withdraw();
    }

    /// <summary>Does work again some seconds after its end, whatever has ended it. Otherwise a fault would keep away all players, or their results.</summary>
    private async Task Repeat(Func<Task> work)
    {
        while (!_runtime.IsQuitting)
        {
            try
            {
                await work();
            }
            catch (Exception fault)
            {
                Log.Exception(fault);
            }

            await GameTask.Delay(SecondsBetweenLooks, Clock.Unscaled);
        }
    }

    /// <summary>Sends results that this server, or another one that ended on this machine, could not deliver.</summary>
    private Task SendResults() => _results.SendRest(IMatchRemote.Over(_cluster));
}
