using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using Backend.Hosting;
using Benchmarks.Match;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Players;
using Game.Account.Routes;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// Measures an account server with hundreds or thousands of players, over the local network and with every change written to disk.
/// </summary>
/// <remarks>
/// Server and players are separate processes, because ten thousand players in one would exceed the limit of open files on most machines.
/// </remarks>
internal static class AccountLoad
{
    private const int ConcurrentLogins = 32;
    private const int RequestsPerSecond = 2000;
    private const int Seconds = 10;
    private const int Logins = 300;

    /// <summary>The number of bytes that may be allocated without a garbage collection; about the maximum that .NET allows.</summary>
    private const long MostGarbage = 240 << 20;

    private static ulong _lastDeed;

    /// <summary>Without limits per address, because all players have the same address.</summary>
    internal static readonly AccountLimits Unlimited = new() { Connections = int.MaxValue, ConnectionsPerAddress = int.MaxValue, NewAccounts = new RateLimit(100_000, 1), Requests = new RateLimit(100_000, 1) };

    /// <param name="config">The game's configuration.</param>
    public static async Task Run(ConfigGameInfo config, int players)
    {
        var folder = Directory.CreateTempSubdirectory("accounts");
        await using (var server = Open(folder.FullName, config))
        {
            using var certificate = new ServerSecrets(folder.FullName).LoadCertificate();
            using var listener = new AccountListener(server, certificate, port: 0);
            await MeasureLogins(server, listener.Port);
        }

        using (var server = AccountCrash.Start("account", "load", folder.FullName))
        {
            await MeasureRequests(server, int.Parse((await server.StandardOutput.ReadLineAsync())!, CultureInfo.InvariantCulture), players);
            server.Kill();
            await server.WaitForExitAsync();
        }

        folder.Delete(recursive: true);
    }

    /// <summary>Runs the account server until the process is killed.</summary>
    /// <param name="config">The game's configuration.</param>
    public static async Task Serve(string folder, ConfigGameInfo config)
    {
        await using var server = Open(folder, config);
        using var certificate = new ServerSecrets(folder).LoadCertificate();
        using var listener = new AccountListener(server, certificate, port: 0);
        Console.WriteLine(listener.Port);
        await Task.Delay(Timeout.Infinite);
    }

    private static AccountServer Open(string folder, ConfigGameInfo config)
    {
        // Changing the name must always be possible, because players do it all the time here.
        config = config.Clone();
        config.ConfigPlayer = new ConfigPlayer { ChangeNameCosts = { new BuyInfo() } };
        return new AccountServer(new AccountServerOptions(config, Path.Combine(folder, "accounts.db")) { Limits = Unlimited });
    }

    private static async Task MeasureLogins(AccountServer server, int port)
    {
        await using var player = await PlayerConnection.Open(port);
        var fresh = await Login(player);
        var veteran = await Login(player);
        await server.Do(transaction =>
        {
            VeteranAccount.Furnish(transaction.Find(veteran.DataPlayer.Id)!.Account);
            return true;
        });

        foreach (var (name, token) in new[] { ("warm-up", fresh.Token), ("a new player", fresh.Token), ("a player of two years", veteran.Token) })
        {
            var times = new List<double>();
            var bytes = 0;
            for (var i = 0; i < Logins; i++)
            {
                var begin = Stopwatch.GetTimestamp();
                bytes = (await Login(player, token)).CalculateSize();
                times.Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
            }

            Report($"Login of {name}, {bytes / 1024.0:0.0} kB", times);
        }
    }

    /// <summary>Sends requests at a fixed rate without waiting for responses, as many independent players do.</summary>
    private static async Task MeasureRequests(Process server, int port, int count)
    {
        var players = new ClientConnection[count];
        var arrival = Stopwatch.StartNew();
        await Parallel.ForAsync(0, count, new ParallelOptions { MaxDegreeOfParallelism = ConcurrentLogins }, async (i, _) =>
        {
            players[i] = await PlayerConnection.Open(port);
            await Login(players[i]);
        });
        Console.WriteLine($"{count} players came within {arrival.Elapsed.TotalSeconds:0.0} s; the server has {ProcessMemory.Of(server.Id)}");

        for (var rate = RequestsPerSecond; rate <= 4 * RequestsPerSecond; rate *= 2)
        {
            // A garbage collection in the players' process must not count as a delay of the server.
            GC.TryStartNoGCRegion(MostGarbage);
            var (clock, requests, work) = (Stopwatch.StartNew(), new List<Task<double>>(), server.TotalProcessorTime);
            for (var i = 0; i < rate * Seconds; i++)
            {
                var due = i / (double)rate;
                while (clock.Elapsed.TotalSeconds < due)
                    await Task.Delay(1);

                requests.Add(Rename(players[i % count].As(new Deed(++_lastDeed, _lastDeed - (ulong)count, IsInDoubt: false)), $"Name {i}", clock, due));
            }

            var times = await Task.WhenAll(requests);
            if (GCSettings.LatencyMode == GCLatencyMode.NoGCRegion)
                GC.EndNoGCRegion();

            server.Refresh();
            var share = (server.TotalProcessorTime - work) / clock.Elapsed;
            Report($"{rate} changes a second of {count} players, answered at {rate * Seconds / clock.Elapsed.TotalSeconds:0} a second with {share:0.00} cores", times);
        }

        await Parallel.ForEachAsync(players, static (player, _) => player.DisposeAsync());
    }

    private static async Task<double> Rename(IRequestSender player, string name, Stopwatch clock, double due)
    {
        await IPlayers.Over(player).ChangeName(new DefaultArgs { Parameter = name });
        return (clock.Elapsed.TotalSeconds - due) * 1000;
    }

    private static Task<AuthenticatePlayerAnswer> Login(ClientConnection player, string token = "") =>
        ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = token });

    private static void Report(string what, IEnumerable<double> times)
    {
        double[] sorted = [.. times.Order()];
        Console.WriteLine($"{what}: median {sorted[sorted.Length / 2]:0.0} ms, 99 of 100 within {sorted[sorted.Length * 99 / 100]:0.0} ms, longest {sorted[^1]:0.0} ms");
    }
}
