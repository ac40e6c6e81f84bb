using System.Diagnostics;
using System.Globalization;
using Backend.Hosting;
using Game.Account;
using Game.Account.Connection;
using Game.Account.Friends;
using Game.Account.Players;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// Measures the cost for the account server, a separate process, when a thousand players look for team mates at the same time.
/// </summary>
internal static class SideBars
{
    private const int Players = 1000;
    private const int FriendsAndMates = 80;
    private const int SecondsBetweenLooks = 5;
    private const int Seconds = 30;
    private const int SecondsOfSilence = 10;

    public static async Task Run(AccountServerOptions options)
    {
        var folder = Directory.CreateTempSubdirectory("accounts");
        var tokens = await MakePlayers(folder.FullName, options);
        using var server = AccountCrash.Start("sidebars", "serve", folder.FullName);
        var port = int.Parse((await server.StandardOutput.ReadLineAsync())!, CultureInfo.InvariantCulture);
        var (players, ids) = (new ClientConnection[Players], new string[Players]);
        for (var i = 0; i < Players; i++)
        {
            players[i] = await PlayerConnection.Open(port);
            ids[i] = (await ILogin.Over(players[i]).Authenticate(new AuthenticatePlayerArgs { AccessToken = tokens[i] })).DataPlayer.Id;
        }

        await Look(players, ids, SecondsBetweenLooks);
        var (bytes, times) = (0, new List<double>());
        var silence = await ChatLoad.MeasureWork(server, static () => Task.Delay(TimeSpan.FromSeconds(SecondsOfSilence)));
        var work = await ChatLoad.MeasureWork(server, async () => (bytes, times) = await Look(players, ids, Seconds));
        times.Sort();
        Console.WriteLine(FormattableString.Invariant(
            $"{Players} players take {silence:0.000} of a core while they do nothing, and {work:0.000} while each looks for company among {FriendsAndMates} friends and mates who are there."));
        Console.WriteLine(FormattableString.Invariant(
            $"An answer has {bytes / 1024.0:0.0} kB and takes {times[times.Count / 2]:0.0} ms, 99 of 100 within {times[times.Count * 99 / 100]:0.0} ms."));
        server.Kill();
        await server.WaitForExitAsync();
        folder.Delete(recursive: true);
    }

    /// <summary>Runs the account server until the process is killed.</summary>
    /// <param name="options">The settings of the account server.</param>
    public static async Task Serve(string folder, AccountServerOptions options)
    {
        await using var server = Open(folder, options);
        using var certificate = new ServerSecrets(folder).LoadCertificate();
        using var listener = new AccountListener(server, certificate, port: 0);
        Console.WriteLine(listener.Port);
        await Task.Delay(Timeout.Infinite);
    }

    private static AccountServer Open(string folder, AccountServerOptions options) => new(options with { File = Path.Combine(folder, "accounts.db"), Limits = AccountLoad.Unlimited });

    /// <summary>Creates players whose accounts are as full as after two years.</summary>
    private static async Task<string[]> MakePlayers(string folder, AccountServerOptions options)
    {
        await using var server = Open(folder, options);
        using var certificate = new ServerSecrets(folder).LoadCertificate();
        using var listener = new AccountListener(server, certificate, port: 0);
        var tokens = new string[Players];
        for (var i = 0; i < Players; i++)
        {
            await using var player = await PlayerConnection.Open(listener.Port);
            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs());
            tokens[i] = welcome.Token;
            await server.Do(transaction =>
            {
                VeteranAccount.Furnish(transaction.Find(welcome.DataPlayer.Id)!.Account);
                return true;
            });
        }

        return tokens;
    }

    /// <summary>Spreads the requests evenly over time, as players open their side bars at any moment.</summary>
    private static async Task<(int Bytes, List<double> Times)> Look(ClientConnection[] players, string[] ids, int seconds)
    {
        var (clock, looks) = (Stopwatch.StartNew(), new List<Task<(int Bytes, double Time)>>());
        for (var i = 0; i < Players * seconds / SecondsBetweenLooks; i++)
        {
            var due = i * (double)SecondsBetweenLooks / Players;
            while (clock.Elapsed.TotalSeconds < due)
                await Task.Delay(1);

            looks.Add(Look(players[i % Players], ids, i));
        }

        var all = await Task.WhenAll(looks);
        return (all.Max(static look => look.Bytes), [.. all.Select(static look => look.Time)]);
    }

    private static async Task<(int Bytes, double Time)> Look(ClientConnection player, string[] ids, int look)
    {
        var begin = Stopwatch.GetTimestamp();
        var around = Enumerable.Range(look + 1, FriendsAndMates).Select(place => ids[place % Players]);
        var answer = await IPlayerStatuses.Over(player).GetPlayersStatus(new GetPlayerStatusArgs { PlayerIDs = { around } });
        var time = Stopwatch.GetElapsedTime(begin).TotalMilliseconds;

        // Recommended players are requested only once for each player, because the game then keeps them.
        if (look < Players)
            await IPlayerStatuses.Over(player).FindRecommendedPlayers();

        return (answer.CalculateSize(), time);
    }
}
