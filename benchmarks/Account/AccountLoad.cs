using System.Diagnostics;
using Backend.Hosting;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Players;
using Protos;

namespace Benchmarks.Account;

/// <summary>Lets hundreds of players at a server of accounts, over the network of this machine and with every change on its disk.</summary>
internal static class AccountLoad
{
    private const int Players = 500;
    private const int RequestsPerSecond = 2000;
    private const int Seconds = 10;
    private const int Logins = 300;

    /// <summary>All players come from this machine.</summary>
    internal static readonly AccountLimits Unlimited = new() { ConnectionsPerAddress = int.MaxValue, NewAccounts = new RateLimit(100_000, 1) };

    /// <param name="config">The game as it is played.</param>
    public static async Task Run(ConfigGameInfo config)
    {
        var folder = Directory.CreateTempSubdirectory("accounts");

        // Players change their names all the time.
        config = config.Clone();
        config.ConfigPlayer = new ConfigPlayer { ChangeNameCosts = { new BuyInfo() } };
        await using (var server = new AccountServer(new AccountServerOptions(config, Path.Combine(folder.FullName, "accounts.db")) { Limits = Unlimited }))
        {
            using var certificate = new ServerSecrets(folder.FullName).LoadCertificate();
            using var listener = new AccountListener(server, certificate, port: 0);
            await MeasureLogins(server, listener.Port);
            await MeasureRequests(listener.Port);
        }

        folder.Delete(recursive: true);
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

    /// <summary>Requests leave by the clock, whether the last one is answered or not, as those of players do.</summary>
    private static async Task MeasureRequests(int port)
    {
        var players = new ClientConnection[Players];
        for (var i = 0; i < Players; i++)
        {
            players[i] = await PlayerConnection.Open(port);
            await Login(players[i]);
        }

        for (var rate = RequestsPerSecond; rate <= 4 * RequestsPerSecond; rate *= 2)
        {
            var (clock, requests) = (Stopwatch.StartNew(), new List<Task<double>>());
            for (var i = 0; i < rate * Seconds; i++)
            {
                var due = i / (double)rate;
                while (clock.Elapsed.TotalSeconds < due)
                    await Task.Delay(1);

                requests.Add(Rename(players[i % Players], $"Name {i}", clock, due));
            }

            var times = await Task.WhenAll(requests);
            Report($"{rate} changes a second of {Players} players, answered at {rate * Seconds / clock.Elapsed.TotalSeconds:0} a second", times);
        }

        foreach (var player in players)
            await player.DisposeAsync();
    }

    private static async Task<double> Rename(ClientConnection player, string name, Stopwatch clock, double due)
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
