using System.Diagnostics;
using System.Globalization;
using System.Net.Sockets;
using Backend.Clans;
using Backend.Hosting;
using Backend.Shop;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Friends;
using Game.Account.Players;
using Game.Account.Routes;
using Microsoft.Data.Sqlite;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// Attacks an account server from one address in many ways, and measures the effect on other players, and the disk space and memory that
/// each attack takes.
/// </summary>
/// <remarks>Server, attacker and normal players are separate processes on this machine, connected by its loopback interface.</remarks>
internal static class Attacks
{
    private const string Accounts = "accounts.db";
    private const string Log = "log.txt";

    /// <summary>
    /// The number of players whose requests are measured. A single one sends so few that the slowest hundredth would be one request.
    /// </summary>
    private const int Neighbours = 5;

    private const int Seconds = 10;
    private const double Megabyte = 1 << 20;

    /// <summary>The number of clans that have exchanged messages before the attack.</summary>
    private const int Clans = 3000;

    private const int MessagesPerClan = 100;

    /// <summary>The number of further players, each with an address of its own, who send a request now and then.</summary>
    private const int Others = 30;

    private static readonly TimeSpan PauseBetweenRequests = TimeSpan.FromMilliseconds(50);
    private static readonly TimeSpan PauseBetweenVisits = TimeSpan.FromMilliseconds(500);

    /// <param name="part">Runs only attacks whose names contain this text.</param>
    /// <param name="options">The settings of the account server.</param>
    public static async Task Run(string part, AccountServerOptions options)
    {
        var past = Directory.CreateTempSubdirectory("attacks");
        await using (var server = new AccountServer(options with { File = Path.Combine(past.FullName, Accounts) }))
            await server.Do(Talk);

        Console.WriteLine($"{"",-36} {"requests, ms",24} {"whole logins, ms",24} {"cores",8}{"disk,",8}{"memory,",8}{"thrown",8}{"log,",8}");
        Console.WriteLine($"{"",-36} {"median",8}{"99 %",8}{"most",8} {"median",8}{"most",8}{"failed",8} {"",8}{"MB",8}{"MB",8}{"out",8}{"lines",8}");
        foreach (var name in Villain.Attacks.Keys.Where(name => name.Contains(part, StringComparison.Ordinal)))
            await Measure(name, past);

        past.Delete(recursive: true);
    }

    /// <summary>Runs the account server until the process is killed.</summary>
    /// <param name="options">The settings of the account server.</param>
    public static async Task Serve(string folder, AccountServerOptions options)
    {
        // Every player can create and join clans, so that they can be attacked without a week of play.
        var config = options.Config.Clone();
        (config.ConfigClan.MinLeagueToCreate, config.ConfigClan.MinPlayerLeague, config.ConfigClan.CreateClanPrice, config.ConfigClan.FeatureUnlocked) = (0, 0, null, "");
        var store = new StandInStore(Path.Combine(folder, "orders"));
        var secrets = new ServerSecrets(folder);
        await using var log = TextWriter.Synchronized(new StreamWriter(Path.Combine(folder, Log), append: true) { AutoFlush = true });
        await using var server = new AccountServer(options with
        {
            Config = config,
            File = Path.Combine(folder, Accounts),
            Receipts = store,
            Report = (place, fault) => log.WriteLine($"{place}: {fault}"),
        });
        store.Report(server.Settle);
        using var certificate = secrets.LoadCertificate();
        using AccountListener listener = new(server, certificate, port: 0), chat = new(server, certificate, port: 0, isChat: true);
        Console.WriteLine($"{listener.Port} {chat.Port}");
        await Task.Delay(Timeout.Infinite);
    }

    /// <summary>Fills the clans' chats with messages.</summary>
    private static bool Talk(Transaction transaction)
    {
        for (var i = 0; i < Clans; i++)
        {
            string[] members = [.. Enumerable.Range(0, 20).Select(static _ => $"{Guid.NewGuid()}")];
            var clan = new ClanRecord { Id = $"{Guid.NewGuid()}", Name = $"Clan {i}", Language = "en", AllowApplication = true, Members = { members.Select(static id => new MemberRecord { PlayerId = id, Rank = "member", Trophies = 100 }) } };
            new ClanBook(transaction).Add(clan);
            for (var message = 0; message < MessagesPerClan; message++)
            {
                var member = members[message % members.Length];
                var text = new ChatMessage { Type = ChatMessageType.UserMessage, Message = "Who plays a round with us?", PlayerId = member, Requestor = new UserInfo { PublicId = member, Name = "Ann" } }.Write();
                transaction.Database.Change("INSERT INTO chat (clan, message) VALUES (?1, ?2)", clan.Id, text);
            }
        }

        return true;
    }

    private static async Task Measure(string attack, DirectoryInfo past)
    {
        var folder = Directory.CreateTempSubdirectory("attacks");
        File.Copy(Path.Combine(past.FullName, Accounts), Path.Combine(folder.FullName, Accounts));

        // Written to disk now; otherwise the first checkpoint during the measurement would have to wait for the whole file.
        using (var accounts = File.OpenHandle(Path.Combine(folder.FullName, Accounts), access: FileAccess.ReadWrite))
            RandomAccess.FlushToDisk(accounts);

        using var server = AccountCrash.Start("attacks", "serve", folder.FullName);
        var ports = (await server.StandardOutput.ReadLineAsync())!.Split(' ');
        var port = int.Parse(ports[0], CultureInfo.InvariantCulture);
        var neighbours = await Task.WhenAll(Enumerable.Range(1, Neighbours).Select(async i =>
        {
            var player = await PlayerConnection.Open(port, from: $"127.0.3.{i}");
            var token = (await Login(player, "")).Token;
            for (var login = 0; login < 100; login++)
                await Login(player, token);

            return (Player: player, Token: token);
        }));
        var others = await Task.WhenAll(Enumerable.Range(1, Others).Select(async i =>
        {
            var other = await PlayerConnection.Open(port, from: $"127.0.2.{i}");
            await Login(other, "");
            return other;
        }));
        var (memoryBefore, workBefore) = (MemoryOf(server), server.TotalProcessorTime);

        using var villain = AccountCrash.StartElsewhere("attacks", "by", attack, ports[0], ports[1]);
        await villain.StandardOutput.ReadLineAsync();
        var (before, clock, visitor) = (SizeOf(folder), Stopwatch.StartNew(), (await Login(await PlayerConnection.Open(port, from: Villain.Neighbour), "")).Token);
        var (memory, living) = (memoryBefore, Repeat(clock, PauseBetweenVisits, () => Task.WhenAll(others.Select(static other => IPlayerStatuses.Over(other).FindRecommendedPlayers()))));
        var watching = Repeat(clock, PauseBetweenVisits, async () => memory = Math.Max(memory, MemoryOf(server)));
        var visits = Repeat(clock, PauseBetweenVisits, () => Visit(port, visitor));
        var asking = await Task.WhenAll(neighbours.Select(one => Repeat(clock, PauseBetweenRequests, () => Login(one.Player, one.Token))));
        double[] requests = [.. asking.SelectMany(static times => times).Order()], logins = await visits;
        await Task.WhenAll(watching, living);
        var cores = (server.TotalProcessorTime - workBefore) / clock.Elapsed;
        var log = Path.Combine(folder.FullName, Log);
        var lines = File.Exists(log) ? File.ReadLines(log).Count() : 0;
        var growth = (SizeOf(folder) - before) / Megabyte;
        Console.WriteLine(FormattableString.Invariant(
            $"{attack,-36} {At(requests, 0.5),8:0.0}{At(requests, 0.99),8:0.0}{At(requests, 1),8:0.0} {At(logins, 0.5),8:0.0}{At(logins, 1),8:0.0}{logins.Count(double.IsPositiveInfinity),8} {cores,8:0.00}{growth,8:0.00}{(memory - memoryBefore) / Megabyte,8:0}{others.Count(static other => other.Ended.IsCompleted),8}{lines,8}"));
        villain.Kill();
        server.Kill();
        await server.WaitForExitAsync();
        folder.Delete(recursive: true);
    }

    private static long MemoryOf(Process server)
    {
        server.Refresh();
        return server.WorkingSet64;
    }

    private static async Task<double[]> Repeat(Stopwatch clock, TimeSpan pause, Func<Task> act)
    {
        var times = new List<double>();
        while (clock.Elapsed.TotalSeconds < Seconds)
        {
            var begin = Stopwatch.GetTimestamp();
            try
            {
                await act().WaitAsync(TimeSpan.FromSeconds(Seconds));
                times.Add(Stopwatch.GetElapsedTime(begin).TotalMilliseconds);
            }
            catch (Exception failure) when (failure is RequestException or IOException or SocketException or TimeoutException)
            {
                times.Add(double.PositiveInfinity);
            }

            await Task.Delay(pause);
        }

        return [.. times.Order()];
    }

    private static double At(double[] sorted, double share) => sorted[Math.Min(sorted.Length - 1, (int)(sorted.Length * share))];

    private static async Task Visit(int port, string token)
    {
        await using var player = await PlayerConnection.Open(port, from: Villain.Neighbour);
        await Login(player, token);
    }

    private static Task<AuthenticatePlayerAnswer> Login(ClientConnection player, string token) => ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = token });

    /// <summary>
    /// The disk space of the accounts and all other files. The journal is not counted, because it is overwritten again and again.
    /// </summary>
    private static long SizeOf(DirectoryInfo folder)
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(folder.FullName, Accounts)};Pooling=False");
        database.Open();
        using var query = database.CreateCommand();
        query.CommandText = "SELECT page_count * page_size FROM pragma_page_count, pragma_page_size";
        return (long)query.ExecuteScalar()! + folder.EnumerateFiles("*.json", SearchOption.AllDirectories).Sum(static file => file.Exists ? file.Length : 0);
    }
}
