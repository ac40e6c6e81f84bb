using System.Runtime.InteropServices;
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Thicket.Roles;

namespace Benchmarks.Match;

/// <summary>Whole matches of bots on one server, one after the other, as fast as they go.</summary>
internal sealed partial class WholeMatches
{
    private const float FrameSeconds = 1f / GameConstants.TicksPerSecond;
    private const int ThreadClock = 3;
    private const int MostTicks = 15 * 60 * GameConstants.TicksPerSecond;

    private readonly ManualClock _clock = new();
    private readonly MatchProgram _program;
    private readonly List<double> _ticks = [];

    private WholeMatches()
    {
        _program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!, _clock);
        _program.Runtime.Set(new SimulatedNetwork(() => _clock.Seconds, seed: 1).CreateTransport());
    }

    /// <param name="count">How many matches.</param>
    /// <param name="mode">Of which kind; none for one after the other.</param>
    public static int Run(int count, string? mode = null)
    {
        var matches = new WholeMatches();
        using var program = matches._program;
        var ended = 0;
        Console.WriteLine($"{"mode",-12}{"length",8}{"tick",8}{"99.9 %",8}{"worst",8}{"garbage",10}{"heap",8}  winner");
        string[] modes = ["solo", "trio", "deathmatch"];
        for (var i = 0; i < count; i++)
            ended += matches.Play(mode ?? modes[i % modes.Length]) ? 1 : 0;

        Console.WriteLine($"{ended} of {count} matches ended.");
        return ended == count ? 0 : 1;
    }

    private bool Play(string mode)
    {
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
        server.StartServer(port: 1, isLocal: true);
        var referee = _program.Matches.CreateServerMatch(server);
        var loading = _program.Matches.LoadServerMatch(referee, mode);
        while (!loading.IsCompleted)
            Frame();

        var arena = loading.GetAwaiter().GetResult();
        referee.OnFirstPlayerConnects(initialScore: 0, estimatedSeconds: 5);
        while (referee.State == MatchState.Lobby)
            Frame();

        _ticks.Clear();
        var trace = new BotTrace(referee);
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        while (referee.State == MatchState.Running && _ticks.Count < MostTicks)
        {
            var start = ThreadMilliseconds();
            Frame();
            _ticks.Add(ThreadMilliseconds() - start);
            if (_ticks.Count % GameConstants.TicksPerSecond == 0)
                trace.Look();
        }

        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / _ticks.Count;
        var hasEnded = referee.State != MatchState.Running;
        var winners = string.Join(", ", referee.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!.Profile!).Select(static profile => $"{profile.Name} ({profile.CharacterKey})").Take(3));
        var length = TimeSpan.FromSeconds(_ticks.Count * FrameSeconds);
        while (hasEnded && referee.State != MatchState.Shutdown)
            Frame();

        server.StopServer();
        _program.Matches.UnloadMatch(arena);
        GameNetworkServer.RenewMatchId();
        Frame();
        _ticks.Sort();
        Console.WriteLine(
            $"{mode,-12}{length,8:m\\:ss}{_ticks.Average(),8:0.000}{_ticks[_ticks.Count * 999 / 1000],8:0.0}{_ticks[^1],8:0.0}{garbage,10}{GC.GetTotalMemory(forceFullCollection: true) >> 20,6} MB  {(hasEnded ? winners : "still running")}");
        trace.Print();
        return hasEnded;
    }

    private void Frame()
    {
        _clock.Advance(FrameSeconds);
        _program.Runtime.Frame(FrameSeconds);
    }

    /// <summary>Time that other programs take away does not count.</summary>
    private static unsafe double ThreadMilliseconds()
    {
        var time = stackalloc long[2];
        _ = GetTime(ThreadClock, time);
        return time[0] * 1000.0 + time[1] / 1e6;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static unsafe partial int GetTime(int clock, long* secondsAndNanoseconds);
}
