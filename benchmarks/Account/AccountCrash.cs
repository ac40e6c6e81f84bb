using System.Diagnostics;
using System.Globalization;
using Backend.Hosting;
using Game.Account.Connection;
using Protos;

namespace Benchmarks.Account;

/// <summary>Kills a server of accounts again and again while players play and buy, and counts with them.</summary>
internal static class AccountCrash
{
    public const string Code = "RICH";
    public const int Gems = 1_000_000;
    public const int MostGoldInChest = 200;
    public const int MostGemsInChest = 20;

    private const int Deaths = 100;
    private const int Players = 20;
    private const int LongestLife = 1500;

    public static async Task Run()
    {
        var folder = Directory.CreateTempSubdirectory("accounts");
        var players = Enumerable.Range(0, Players).Select(static number => new CrashPlayer(number)).ToArray();
        for (var death = 0; death <= Deaths; death++)
        {
            using var server = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. CommandLine, "account", "serve", folder.FullName]) { RedirectStandardOutput = true })!;
            var port = int.Parse((await server.StandardOutput.ReadLineAsync())!, CultureInfo.InvariantCulture);
            var key = new ServerSecrets(folder.FullName).LoadRoomKey();
            var isLast = death == Deaths;
            var life = Task.WhenAll(players.Select(player => player.Live(port, key, isLast)));
            if (!isLast)
                await Task.WhenAny(life, Task.Delay(Random.Shared.Next(LongestLife)));

            // Players only fail by finding out that something is wrong.
            if (isLast || life.IsFaulted)
                await life;

            server.Kill();
            await server.WaitForExitAsync();
            await life;
        }

        var deeds = players.SelectMany(static player => player.Deeds).GroupBy(static deed => deed.Key, static deed => deed.Value).OrderBy(static deed => deed.Key, StringComparer.Ordinal);
        Console.WriteLine($"{Deaths} deaths, {players.Sum(static player => player.Doubts)} requests without an answer; {string.Join(", ", deeds.Select(static deed => $"{deed.Key}: {deed.Sum()}"))}. Nothing is lost, nothing counted twice.");
        folder.Delete(recursive: true);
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
