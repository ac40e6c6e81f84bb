using System.Diagnostics;
using System.Numerics;
using Backend.Metagame;
using Engine.Network;
using Game.Match.Analytics;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Pools;
using Game.Platform.Assets;
using Game.Screens.Hud;

namespace Benchmarks.Match;

/// <summary>What one match server costs a machine that runs hundreds: memory and processor time, empty and in a full match.</summary>
/// <remarks>Measures the release build of the game, which must be there, with the settings of <c>./play server</c>.</remarks>
internal static class Room
{
    private const ushort Port = 7999;
    private const int Players = 20;
    private const double FrameSeconds = 1.0 / 30;

    public static void Run()
    {
        var program = ContentFolder.Find("src/Thicket/bin/Release/net10.0/Thicket");
        using var server = Process.Start(new ProcessStartInfo(program, ["server", "--port", $"{Port}"]) { RedirectStandardOutput = true, Environment = { ["DOTNET_TieredPGO"] = "0" } })!;
        server.OutputDataReceived += static (_, _) => { };
        server.BeginOutputReadLine();
        try
        {
            // For a while after its start a server still compiles.
            Thread.Sleep(TimeSpan.FromSeconds(40));
            Measure("empty", server, Thread.Sleep);
            Player[] players = [.. Enumerable.Range(1, Players).Select(static number => new Player(number))];
            Play(players, seconds: 60);
            Measure($"{players.Count(static player => player.IsPlaying)} players", server, milliseconds => Play(players, milliseconds / 1000.0));
            foreach (var player in players)
                player.Dispose();
        }
        finally
        {
            server.Kill();
        }
    }

    /// <summary>Writes the memory of the process, what of it no other process shares, and its part of a core over some seconds.</summary>
    private static void Measure(string state, Process server, Action<int> wait)
    {
        const int milliseconds = 20_000;
        server.Refresh();
        var before = server.TotalProcessorTime;
        var watch = Stopwatch.StartNew();
        wait(milliseconds);
        server.Refresh();
        var share = (server.TotalProcessorTime - before) / watch.Elapsed;
        var memory = File.ReadLines($"/proc/{server.Id}/smaps_rollup")
            .Select(static line => line.Split(':', StringSplitOptions.TrimEntries))
            .Where(static parts => parts.Length == 2)
            .ToDictionary(static parts => parts[0], static parts => int.Parse(parts[1].Split(' ')[0]) / 1024.0);
        Console.WriteLine($"{state,-12} {memory["Rss"],6:0.0} MB resident, {memory["Private_Dirty"],6:0.0} MB its own, {share,7:0.00%} of a core");
    }

    private static void Play(Player[] players, double seconds)
    {
        var watch = Stopwatch.StartNew();
        for (var frame = 1; watch.Elapsed.TotalSeconds < seconds; frame++)
        {
            Parallel.ForEach(players, player => player.Frame(FrameSeconds));
            var left = frame * FrameSeconds - watch.Elapsed.TotalSeconds;
            if (left > 0)
                Thread.Sleep(TimeSpan.FromSeconds(left));
        }
    }

    /// <summary>A program without a window that joins over the network and runs about.</summary>
    private sealed class Player : IGameNetworkClientObserver, IDisposable
    {
        private readonly Runtime _runtime = new();
        private readonly Random _random;
        private readonly MatchFactory _matches;
        private readonly GameNetworkClientRemote _client;
        private readonly HolderCollection _holders;

        public Player(int number)
        {
            _random = new Random(number);
            ContentTypes.Include(typeof(MatchView).Assembly);
            using var scope = _runtime.Enter();
            _runtime.Log.Received += static entry =>
            {
                if (entry.Type != LogType.Info)
                    Console.Error.WriteLine(entry);
            };
            _runtime.Set(MatchTransport.Create());
            var assets = new ContentAssets();
            var config = new GameConfig(assets);
            config.Find<CharactersConfigObject>()!.Setup([new AllowedCharConfig("lion", [0])]);
            _matches = new MatchFactory(new SceneObjectFactory(assets, config), config, new SilentAnalytics());
            var pass = GuestPass.Create("lion", $"Player {number}");
            var cache = new MetagamePlayerCache(new Game.Match.Network.Player(pass.AccessToken, pass.PlayerId));
            _client = new GameNetworkClientRemote("127.0.0.1", [new(ConnectionProtocol.UDP, Port)], "", cache);
            _holders = _matches.CreateMultiplayerMatch(_client, "solo");
            _client.Connect();
            _client.AddObserver(this);
        }

        public bool IsPlaying => _holders.MainPlayerHolder.Behaviour.Exists();

        public void Frame(double seconds)
        {
            using var scope = _runtime.Enter();
            if (IsPlaying && _random.Next(20) == 0)
            {
                var (sin, cos) = MathF.SinCos(_random.NextSingle() * MathF.Tau);
                _holders.MainPlayerHolder.InputHolder.MoveInput(new Vector2(cos, sin));
            }

            _runtime.Frame(seconds);
        }

        public void OnSceneChanged(string sceneName) => Enter(sceneName).Forget();

        public void Dispose()
        {
            using (_runtime.Enter())
                _client.Stop();

            _runtime.Dispose();
        }

        private async Task Enter(string sceneName)
        {
            await _matches.LoadClientScene(sceneName, _holders);
            _client.SendSceneLoaded();
        }
    }
}
