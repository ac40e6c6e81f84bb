using Backend.Events;
using Backend.Hosting;
using Backend.Tests;

namespace Benchmarks.Account;

/// <summary>Lets players live through a month of the second game, by its real rules, and prints what they have on each day.</summary>
internal static class Economy
{
    private const int Players = 5;
    private const int Days = 30;
    private const int Hour = 60 * 60;

    /// <summary>What players do in a day: at these hours, so many matches.</summary>
    private static readonly (string Name, (int Hour, int Matches)[] Day)[] Habits =
    [
        ("A casual player, 3 matches a day", [(12, 1), (20, 2)]),
        ("A busy player, 15 matches a day", [(8, 3), (13, 4), (18, 4), (22, 4)]),
    ];

    /// <param name="options">The game as it is played.</param>
    public static async Task Run(AccountServerOptions options)
    {
        // Who plays alone would always be the first in an event.
        foreach (var evt in options.Plans.OfType<EventPlan>().SelectMany(static plan => plan.Events).SelectMany(static planned => planned.Variants))
            evt.RankRewards.Clear();

        foreach (var (name, day) in Habits)
        {
            var months = await Task.WhenAll(Enumerable.Range(1, Players).Select(seed => Task.Run(() => Play(options, day, seed))));
            Print(name, months);
        }
    }

    /// <returns>The account at the end of each day.</returns>
    private static async Task<EconomyDay[]> Play(AccountServerOptions options, (int Hour, int Matches)[] day, int seed)
    {
        var (clock, days) = (new TestClock(), new EconomyDay[Days]);
        clock.Advance(12 * Hour);
        await using var server = new AccountServer(options with { Clock = clock, Random = new Random(seed), Report = static (place, fault) => Console.Error.WriteLine($"{place}: {fault}") });
        await using var player = new EconomyPlayer(server, seed);
        for (var number = 0; number < Days; number++)
        {
            var now = 0;
            foreach (var (hour, matches) in day)
            {
                clock.Advance((hour - now) * Hour);
                now = hour;
                await player.Play(matches);
            }

            clock.Advance((24 - now) * Hour);
            days[number] = await player.EndDay();
        }

        return days;
    }

    private static void Print(string name, EconomyDay[][] months)
    {
        Console.WriteLine($"**{name}**");
        Console.WriteLine();
        Console.WriteLine("| day | trophies | league | animals | best level | all levels | levels of items | gold | gems | upgrades | chests opened | chests waiting |");
        Console.WriteLine("|" + string.Concat(Enumerable.Repeat(" --: |", 12)));
        for (var number = 0; number < Days; number++)
        {
            int[] row =
            [
                number + 1, Median(static day => day.Trophies), Median(static day => day.League), Median(static day => day.Animals), Median(static day => day.BestLevel), Median(static day => day.Levels), Median(static day => day.ItemLevels),
                Median(static day => day.Gold), Median(static day => day.Gems), Median(static day => day.Upgrades), Median(static day => day.ChestsOpened), Median(static day => day.ChestsWaiting),
            ];
            Console.WriteLine($"| {string.Join(" | ", row)} |");

            int Median(Func<EconomyDay, int> get) => months.Select(month => get(month[number])).Order().ElementAt(Players / 2);
        }

        Console.WriteLine();
        Console.WriteLine($"Of {Players * Days} days, {months.Sum(static month => month.Count(static day => day.Upgrades == 0))} brought no upgrade, and {months.Sum(CountIdle)} neither that nor a new animal or a better item.");
        Console.WriteLine();
    }

    private static int CountIdle(EconomyDay[] month) =>
        month.Zip(month.Skip(1)).Count(static days => days.Second.Upgrades == 0 && days.Second.Animals == days.First.Animals && days.Second.ItemLevels == days.First.ItemLevels);
}

/// <summary>What a player has at the end of a day, and how much he has done on it.</summary>
internal sealed record EconomyDay(int Trophies, int League, int Animals, int BestLevel, int Levels, int ItemLevels, int Gold, int Gems, int Upgrades, int ChestsOpened, int ChestsWaiting);
