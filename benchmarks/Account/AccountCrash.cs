using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// Repeatedly kills an account server while players play and buy, cuts its connections and fills its disk, and checks that no player loses
/// or gains anything.
/// </summary>
internal static class AccountCrash
{
    public const string Code = "RICH";
    public const int Gems = 1_000_000;

    private const int Players = 20;
    private const int LongestLife = 1500;
    private const int LifesPerCut = 5;
    private const int LifesPerFullDisk = 7;
    private const int DeathsPerReport = 50;

    /// <summary>Disks up to this size in bytes may be filled for the test.</summary>
    private const long SmallDisk = 256 << 20;

    /// <param name="place">The folder for the accounts. If its disk is smaller than 256 MB, the test fills it at times.</param>
    public static async Task Run(int deaths, string? place)
    {
        var folder = place == null ? Directory.CreateTempSubdirectory("accounts") : Directory.CreateDirectory(Path.Combine(place, $"accounts-{Environment.ProcessId}"));
        var canFill = place != null && new DriveInfo(place).TotalSize < SmallDisk;
        var ballast = Path.Combine(folder.FullName, "ballast");
        var rooms = new ConcurrentDictionary<string, CrashRoom>();
        var servers = Enumerable.Range(0, Players).Select(_ => new CrashRoom(rooms)).ToArray();
        var players = Enumerable.Range(0, Players).Select(number => new CrashPlayer(number, rooms)).ToArray();
        var (cuts, fullDisks) = (0, 0);
        for (var death = 0; death <= deaths; death++)
        {
            using var server = Start("account", "serve", folder.FullName);
            var port = int.Parse((await server.StandardOutput.ReadLineAsync())!, CultureInfo.InvariantCulture);
            var key = new ServerSecrets(folder.FullName).LoadRoomKey();
            if (death % LifesPerCut == 0)
            {
                await Live(isLast: false, isCut: true);
                cuts++;
            }

            if (canFill && death % LifesPerFullDisk == 0)
            {
                var life = Live(isLast: false, isCut: true);
                await Task.Delay(Random.Shared.Next(LongestLife / 2));
                Fill(ballast);
                await life;
                File.Delete(ballast);
                fullDisks++;
            }

            await Live(isLast: death == deaths, isCut: false);
            if (death % DeathsPerReport == 0 && death < deaths)
                Tell(death);

            async Task Live(bool isLast, bool isCut)
            {
                using var cutting = new CancellationTokenSource();
                var begun = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
                var offers = Task.WhenAll(servers.Select(room => Offer(room, port, key, cutting.Token)));
                var life = Task.WhenAll(players.Select(player => player.Live(port, key, isLast, begun, cutting.Token)));

                // Every second server lives until a player has done something. On a busy machine, all of them would otherwise be killed
                // before any player has logged in.
                if (!isLast && death % 2 == 0)
                    await Task.WhenAny(life, begun.Task);

                if (!isLast)
                    await Task.WhenAny(life, Task.Delay(Random.Shared.Next(LongestLife)));

                // A player's task only fails if the player has found an inconsistency.
                if (isLast || life.IsFaulted)
                    await life;

                if (!isCut)
                {
                    server.Kill();
                    await server.WaitForExitAsync();
                }

                await cutting.CancelAsync();
                await life;
                await offers;
            }
        }

        Tell(deaths);
        folder.Delete(recursive: true);

        void Tell(int died)
        {
            var deeds = players.SelectMany(static player => player.Deeds).GroupBy(static deed => deed.Key, static deed => deed.Value).OrderBy(static deed => deed.Key, StringComparer.Ordinal);
            Console.WriteLine($"{died} deaths, {cuts} cut lines, {fullDisks} full disks, {players.Sum(static player => player.Doubts)} requests without an answer; {string.Join(", ", deeds.Select(static deed => $"{deed.Key}: {deed.Sum()}"))}. Nothing is lost, nothing counted twice.");
        }
    }

    /// <summary>Starts another process of this program.</summary>
    public static Process Start(params string[] args) => Run([Environment.ProcessPath!, .. CommandLine, .. args]);

    /// <summary>
    /// Starts another process of this program that stands for another machine: it only gets processor time that no other process needs.
    /// </summary>
    /// <remarks>
    /// The lowest normal priority is not enough, because others would still wait for milliseconds, several times for each request.
    /// </remarks>
    public static Process StartElsewhere(params string[] args) => Run(["chrt", "--idle", "0", Environment.ProcessPath!, .. CommandLine, .. args]);

    private static Process Run(string[] command) => Process.Start(new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true })!;

    private static async Task Offer(CrashRoom room, int port, string key, CancellationToken cutting)
    {
        try
        {
            await using var accounts = await PlayerConnection.Open(port, new Dictionary<string, string> { [RoomKey.Option] = key });
            using var cut = cutting.Register(() => accounts.DisposeAsync().AsTask());
            await room.Offer(accounts);
        }
        catch (Exception exception) when (exception is SocketException or IOException or OperationCanceledException or RequestException)
        {
            // The server was killed, or cannot write to its disk.
        }
    }

    private static void Fill(string ballast)
    {
        using var file = File.Create(ballast, bufferSize: 0);
        var block = new byte[4096];
        try
        {
            while (true)
                file.Write(block);
        }
        catch (IOException)
        {
            // The disk is full.
        }
    }

    /// <summary>Runs the account server until the process is killed.</summary>
    /// <param name="config">The game's configuration.</param>
    public static async Task Serve(string folder, ConfigGameInfo config)
    {
        // Rewards of a match and the price of a name must not change with the time of day.
        config = config.Clone();
        (config.ConfigPrestige, config.ConfigPlayer) = (null, new ConfigPlayer { ChangeNameCosts = { new BuyInfo { Price = 1 } } });
        config.ConfigBattle.ConfigRewards.MaxGoldPerDayByLeague.Clear();
        config.ConfigBattle.ConfigRewards.MaxGoldPerDayByLeague.Add(Enumerable.Repeat(int.MaxValue, config.ConfigLeagues.Count));
        var secrets = new ServerSecrets(folder);
        await using var server = new AccountServer(new AccountServerOptions(config, Path.Combine(folder, "accounts.db"))
        {
            RoomKey = secrets.LoadRoomKey(),
            FindCode = static code => code == Code ? new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = Gems } } } : null,
            Report = static (place, fault) => Console.Error.WriteLine($"{place}: {fault}"),
        });
        using var listener = new AccountListener(server, secrets.LoadCertificate(), port: 0);
        Console.WriteLine(listener.Port);
        await Task.Delay(Timeout.Infinite);
    }

    /// <summary>The arguments that start this program, if it runs inside "dotnet".</summary>
    private static string[] CommandLine => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
}
