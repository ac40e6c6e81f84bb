/*
 * Runs a server and its clients in one process over a simulated network and prints how many bytes
 * each client receives in a second. Everything moves through the local function Frame, which
 * advances the shared clock, then the server, then the clients. Run first waits until the server
 * is open, then until all clients play, and only then starts to measure, in steps of one simulated
 * second. The match's end or MostSeconds stops it.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Simulation;
using Thicket;
using Thicket.Serve;

namespace Benchmarks.Match;

/// <summary>The amount of data that a server sends to each player over a whole match, simulated faster than real time.</summary>
internal static class Traffic
{
    private const int Players = 4;
    private const ushort Port = 7998;
    private const double FrameSeconds = 1.0 / GameConstants.TicksPerSecond;
    private const int MostSeconds = 15 * 60;

    public static void Run(string mode)
    {
        var clock = new ManualClock();
        var network = new SimulatedNetwork(() => clock.Seconds, seed: 1);
        using var program = new MatchProgram(isHeadless: true, RoleOptions.Read(["--port", $"{Port}"], hasHost: false)!, new RuntimeOptions { SkipsPresentation = true, RealClock = clock });
        program.Runtime.Set(network.CreateTransport());
        var server = new ServerDelegate(LocalMetagame.CreateCluster(mode), new StandaloneRoom(), program.Matches);
        var isOpen = false;
        server.Loaded += () => isOpen = true;
        server.Start().Forget();
        // Clients are created only after the server has loaded, so no one is passed to Frame yet.
        while (!isOpen)
            Frame([]);

        RemotePlayer[] players = [.. Enumerable.Range(1, Players).Select(number => new RemotePlayer(number, network.CreateTransport(), Port, clock))];
        while (!players.All(static player => player.IsPlaying))
            Frame(players);

        // Drops what was received while joining, which would otherwise fill the first second.
        foreach (var player in players)
            player.Traffic.Begin();

        var length = 0;
        for (; server.IsMatchRunning && length < MostSeconds; length++)
        {
            for (var tick = 0; tick < GameConstants.TicksPerSecond; tick++)
                Frame(players);

            foreach (var player in players)
                player.Traffic.EndSecond();
        }

        Console.WriteLine($"{mode}, {TimeSpan.FromSeconds(length):m\\:ss} from the landing to the end; bytes a second to each client:");
        foreach (var player in players)
        {
            // Sorted, so that a position gives a percentile: of 200 seconds, index 198 is the
            // second fullest.
            int[] seconds = [.. player.Traffic.Seconds.Order()];
            Console.WriteLine($"  {seconds.Average(),6:0} on average, {seconds[seconds.Length * 99 / 100],6} in 99 of 100 seconds, {seconds[^1],6} in the fullest: {player.Traffic.Fullest()}");
        }

        Console.WriteLine($"  the first one's in all: {players[0].Traffic.All()}");
        // Clients leave before the server stops.
        foreach (var player in players)
            player.Dispose();

        server.Stop();

        void Frame(RemotePlayer[] joined)
        {
            // Work on other threads, such as loading the arena, takes real time.
            if (!server.IsMatchRunning)
                Thread.Sleep(1);

            clock.Advance((float)FrameSeconds);
            program.Runtime.Frame(FrameSeconds);
            foreach (var player in joined)
                player.Frame(FrameSeconds);
        }
    }
}
