using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Net.Sockets;
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Routes;
using Protos;

namespace Benchmarks.Account;

/// <summary>Kills a server of accounts again and again while players play and buy, cuts its lines, fills its disk, and counts with the players.</summary>
internal static class AccountCrash
{
    public const string Code = "RICH";
    public const int Gems = 1_000_000;

    private const int Players = 20;
    private const int LongestLife = 1500;
    private const int LifesPerCut = 5;
    private const int LifesPerFullDisk = 7;
    private const int DeathsPerWord = 50;

    /// <summary>A larger disk is nobody's to fill.</summary>
    private const long SmallDisk = 256 << 20;

    /// <param name="place">Where the accounts lie. If that is a disk of less than 256 MB, it is full at times.</param>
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
            if (death % DeathsPerWord == 0 && death < deaths)
                Tell(death);

            async Task Live(bool isLast, bool isCut)
            {
                using var cutting = new CancellationTokenSource();
                var begun = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
                var offers = Task.WhenAll(servers.Select(room => Offer(room, port, key, cutting.Token)));
                var life = Task.WhenAll(players.Select(player => player.Live(port, key, isLast, begun, cutting.Token)));

                // A busy machine takes longer than such a life until somebody is in, and that early only every other server shall die.
                if (!isLast && death % 2 == 0)
                    await Task.WhenAny(life, begun.Task);

                if (!isLast)
                    await Task.WhenAny(life, Task.Delay(Random.Shared.Next(LongestLife)));

                // Players only fail by finding out that something is wrong.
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

    /// <summary>Runs this program beside this one.</summary>
    public static Process Start(params string[] args) => Run([Environment.ProcessPath!, .. CommandLine, .. args]);

    /// <summary>Does the same with a program that stands for another machine: it gets only what all others leave of the processors, and whoever wakes up never waits for it.</summary>
    /// <remarks>The lowest priority of usual programs lets others wait for milliseconds, several times for each request.</remarks>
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
            // The server is gone, or cannot store anything.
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
            // That was the last of it.
        }
    }

    /// <summary>Is the server, until somebody kills it.</summary>
    /// <param name="config">The game as it is played.</param>
    public static async Task Serve(string folder, ConfigGameInfo config)
    {
        // What a match brings is the same all day long, and so is the price of a name.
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

    /// <summary>What starts this program when it runs inside another one.</summary>
    private static string[] CommandLine => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
}
