using System.Diagnostics;
using Engine.Network;

namespace Benchmarks.Match;

/// <summary>The memory and processor time of one match server, empty and in a full match, on a machine that runs hundreds.</summary>
/// <remarks>Measures the release build of the game, which must exist, with the settings of <c>./play server</c>.</remarks>
internal static class Room
{
    private const ushort Port = 7999;
    private const int Players = 20;
    private const double FrameSeconds = 1.0 / 30;

    /// <summary>Seconds until all players have left the lobby and landed.</summary>
    private const double SecondsToLand = 40;

    public static void Run()
    {
        var program = ContentFolder.Find("src/Thicket/bin/Release/net10.0/Thicket");
        using var server = Process.Start(new ProcessStartInfo(program, ["server", "--port", $"{Port}"]) { RedirectStandardOutput = true, Environment = { ["DOTNET_TieredPGO"] = "0" } })!;
        using var end = new AtEnd(server.Kill);
        server.OutputDataReceived += static (_, _) => { };
        server.BeginOutputReadLine();
        Console.WriteLine("This takes five minutes, or ten if the first match lasts long.");

        // After its start, a server compiles code for a while.
        Thread.Sleep(TimeSpan.FromSeconds(40));
        Measure("empty", server, seconds: 50, static seconds => Thread.Sleep(TimeSpan.FromSeconds(seconds)));

        // Frequently used code is compiled again with optimisations for about two minutes. By then, most of the players may be dead and the match
        // over, which needs 20 MB less. So new players join the next match, as soon as there is one.
        var players = Join();
        Play(players, seconds: 130);
        do
        {
            Array.ForEach(players, static player => player.Dispose());
            Thread.Sleep(TimeSpan.FromSeconds(30));
            players = Join();
            Play(players, SecondsToLand);
        }
        while (!players.Any(static player => player.IsPlaying));

        Measure($"{players.Count(static player => player.IsPlaying)} players", server, seconds: 25, seconds => Play(players, seconds));
        Array.ForEach(players, static player => player.Dispose());
    }

    private static RemotePlayer[] Join() => [.. Enumerable.Range(1, Players).Select(static number => new RemotePlayer(number, new UdpTransport(hasThreads: false), Port))];

    /// <summary>Prints the memory of the process, the part that it does not share, and its share of a core over some seconds.</summary>
    private static void Measure(string state, Process server, double seconds, Action<double> wait)
    {
        server.Refresh();
        var before = server.TotalProcessorTime;
        var watch = Stopwatch.StartNew();
        wait(seconds);
        server.Refresh();
        var share = (server.TotalProcessorTime - before) / watch.Elapsed;
        Console.WriteLine($"{state,-12} {ProcessMemory.Of(server.Id)}, {share,7:0.00%} of a core");
    }

    private static void Play(RemotePlayer[] players, double seconds)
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
}
