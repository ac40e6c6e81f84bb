using System.Runtime.InteropServices;
using Engine.Network;
using Game.Match.Analytics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Tests;
using Protos;
using Serilog;

namespace Benchmarks.Match;

/// <summary>Matches of bots alone in the real arenas, as fast as they go: who wins, what kills, what a tick costs, and how bots spend their time.</summary>
internal static partial class WholeMatches
{
    private const int MostTicks = 12 * 60 * GameConstants.TicksPerSecond;

    private const int ThreadClock = 3;

    private static readonly string[] Modes = ["solo", "trio", "deathmatch"];

    public static void Run(int count, string? mode)
    {
        var clock = new ManualClock();
        var network = new SimulatedNetwork(() => clock.Seconds, seed: 1);
        using var side = new MatchSide(clock, network);
        side.Runtime.Set<ILogger>(new LoggerConfiguration().CreateLogger());
        side.Run(() =>
        {
            var settings = LocalMetagameConfigClient.GetLocalGameConfig();
            settings.ConfigBattle.MatchmakingTimeouts[-1] = 1;
            MatchConfiguration.Take(settings);
            var config = new GameConfig(side.Bundle);
            config.Find<CharactersConfigObject>()!.Setup([.. settings.ConfigChars.Select(static character => new AllowedCharConfig(character))]);
            var matches = new MatchFactory(new SceneObjectFactory(side.Bundle, config), config, new SilentAnalytics());
            for (var i = 0; i < count; i++)
                Play(side, clock, matches, mode ?? Modes[i % Modes.Length]);
        });
        foreach (var error in side.Errors.Select(static error => error.Text).Distinct().Take(20))
            Console.WriteLine(error);
    }

    private static void Play(MatchSide side, ManualClock clock, MatchFactory matches, string mode)
    {
        var server = new GameNetworkServer(Cluster(), new QuenzaRoomRemote());
        server.StartServer(7788, isLocal: false);
        var referee = matches.CreateServerMatch(server);
        var loading = matches.LoadServerMatch(referee, mode);
        while (!loading.IsCompleted)
            Frame();

        loading.GetAwaiter().GetResult();
        var trace = new BotTrace(referee);
        referee.OnFirstPlayerConnects(initialScore: 600, estimatedSeconds: 1);
        while (referee.State != MatchState.Running)
            Frame();

        var times = new List<double>(MostTicks);
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        while (referee.State == MatchState.Running && times.Count < MostTicks)
        {
            var start = ThreadMilliseconds();
            Frame();
            times.Add(ThreadMilliseconds() - start);
            if (times.Count % GameConstants.TicksPerSecond == 0)
                trace.Look();
        }

        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / times.Count;
        Console.WriteLine($"{mode}: {(referee.State == MatchState.Running ? "does not end" : $"{trace.Winner} wins")} after {times.Count / GameConstants.TicksPerSecond} s");
        times.Sort();
        Console.WriteLine($"  {times.Average():0.000} ms a tick, 999 of 1,000 under {times[(int)(times.Count * 0.999)]:0.00}, at most {times[^1]:0.0}; {garbage} bytes of garbage a tick; {GC.GetTotalMemory(forceFullCollection: true) >> 20} MB");
        trace.Print();

        server.StopServer();
        matches.UnloadMatch(GameCore.Instance!.CurrentRuleset.ArenaSceneName);
        GameNetworkServer.RenewMatchId();

        void Frame()
        {
            clock.Advance(1.0 / GameConstants.TicksPerSecond);
            side.Runtime.Frame(1.0 / GameConstants.TicksPerSecond);
        }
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

    private static ScriptedCluster Cluster()
    {
        var cluster = new ScriptedCluster();
        foreach (var route in (string[])["createMatch", "startMatch", "finishMatch"])
            cluster.Answers[$"metagame.matchRemote.{route}"] = static _ => new DefaultAnswer { Code = "QOR-200" };

        cluster.Answers["metagame.botRemote.getBots"] = static _ => new GetPersistentBotsAnswer { Code = "QOR-200" };
        return cluster;
    }
}

/// <summary>Writes down what the bots of a match do.</summary>
internal sealed class BotTrace
{
    private readonly MatchReferee _referee;
    private readonly Dictionary<string, int> _deaths = [];
    private readonly Dictionary<string, int> _doings = [];
    private readonly Dictionary<SceneObject, System.Numerics.Vector3> _places = [];
    private readonly List<string> _course = [];
    private int _seconds;

    public BotTrace(MatchReferee referee)
    {
        _referee = referee;
        referee.ServerOnDie += (victim, killer) =>
        {
            var origin = victim.GetComponent<HealthController>()!.LastChangeHealthOrigin;
            Count(_deaths, $"{origin}{(killer.Exists() ? killer.IsGuard ? " by guard" : "" : " by nobody")}");
        };
    }

    public string Winner { get; private set; } = "nobody";

    public void Look()
    {
        var players = _referee.PlayersCollection;
        if (_seconds++ % 30 == 0)
            _course.Add($"{players.AllInGamePlayers.Count}+{players.GuardsInGame.Count}");

        foreach (var player in players.AllInGamePlayers.Concat(players.GuardsInGame))
        {
            if (player.GetComponent<PlayerBotController>() is not { } bot || bot.Health.IsDead())
                continue;

            var place = player.Transform.Position;
            var way = _places.TryGetValue(player, out var before) ? System.Numerics.Vector3.Distance(before, place) : 9;
            _places[player] = place;
            Count(_doings, $"{(bot.Player.IsGuard ? "guard" : "bot")} {Doing(bot)}{(way < 0.5f ? ", standing" : "")}");
        }

        if (players.AllInGamePlayers is [var last, ..])
            Winner = $"{last.GetComponent<PlayerController>()!.Profile!.CharacterKey} ({players.AllInGamePlayers.Count} left)";
    }

    public void Print()
    {
        Console.WriteLine($"  alive every 30 s: {string.Join(' ', _course)}");
        Console.WriteLine($"  deaths: {Text(_deaths, 1, "")}");
        Console.WriteLine($"  time: {Text(_doings, _doings.Values.Sum() / 100f, " %")}");
    }

    private static string Doing(PlayerBotController bot) =>
        !bot.IsOnSafeArea() ? "flees" : bot.HelpingTeamMember.Exists() ? "helps" : bot.Memory.Target.Exists() ? "fights" : bot.Memory.WantsItem ? "fetches" : bot.Hides ? "hides" : "roams";

    private static void Count(Dictionary<string, int> counts, string what) => counts[what] = counts.GetValueOrDefault(what) + 1;

    private static string Text(Dictionary<string, int> counts, float unit, string sign) =>
        string.Join(", ", counts.OrderByDescending(static entry => entry.Value).Select(entry => $"{entry.Key} {entry.Value / unit:0.#}{sign}"));
}
