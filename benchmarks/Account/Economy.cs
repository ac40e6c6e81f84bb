using Backend.Events;
using Backend.Hosting;
using Backend.Shop;
using Backend.Tests;
using Game.Account.Tutorials;

namespace Benchmarks.Account;

/// <summary>Simulates players through their first hour and many days of the second game by its real rules, and prints their progress.</summary>
internal static class Economy
{
    private const int Players = 5;
    private const int Week = 7;
    private const int WeeksToPrint = 8;
    private const int Month = 30;
    private const int Hour = 60 * 60;

    /// <summary>Seconds that a new player needs for a match and everything after it.</summary>
    private const int SecondsPerMatch = 240;

    private const int MatchesOfFirstHour = 15;

    /// <summary>Kinds of players: their matches at certain hours of the day, and the real money that they pay in 30 days, in yuan.</summary>
    private static readonly (string Name, (int Hour, int Matches)[] Day, int Yuan)[] Habits =
    [
        ("A casual player, 3 matches a day", [(12, 1), (20, 2)], 0),
        ("A busy player, 15 matches a day", [(8, 3), (13, 4), (18, 4), (22, 4)], 0),
        ("A busy player who pays 80 yuan a month", [(8, 3), (13, 4), (18, 4), (22, 4)], 80),
        ("A busy player who pays 2,000 yuan a month", [(8, 3), (13, 4), (18, 4), (22, 4)], 2000),
    ];

    /// <summary>The days after which the state is printed; after these, it is printed once a month.</summary>
    private static readonly int[] Evenings = [1, 2, 3, 5, 7, 10, 14, 18, 22, 26];

    /// <param name="options">The settings of the account server.</param>
    /// <param name="days">The number of days to simulate.</param>
    public static async Task Run(AccountServerOptions options, int days)
    {
        // Rewards for ranks are removed, because a single player would always be first.
        foreach (var evt in options.Plans.OfType<EventPlan>().SelectMany(static plan => plan.Events).SelectMany(static planned => planned.Variants))
            evt.RankRewards.Clear();

        Print(await LiveThrough(seed => PlayFirstHour(options, seed)));
        var habits = Habits.Select(habit => (habit.Name, Lives: LiveThrough(seed => Play(options, habit.Day, habit.Yuan / (double)Month, days, seed)))).ToArray();
        foreach (var (name, lives) in habits)
            Print(name, await lives);
    }

    /// <summary>Simulates several players with the same habits and different random seeds.</summary>
    private static Task<T[]> LiveThrough<T>(Func<int, Task<T>> life) => Task.WhenAll(Enumerable.Range(1, Players).Select(seed => Task.Run(() => life(seed))));

    /// <returns>The news after each match.</returns>
    private static async Task<string[]> PlayFirstHour(AccountServerOptions options, int seed)
    {
        var clock = new TestClock();
        await using var server = Start(options, clock, seed);
        await using var player = new EconomyPlayer(server, new StandInStore(), seed);

        // The tutorial takes place before there is an account, and is the same for everyone.
        List<string> news =
        [
            "the animal that the player has chosen",
            $"{TutorialConstants.TrophiesReward} trophies, the first chest, the first upgrade",
        ];
        var last = $"{TutorialConstants.TrophiesReward} trophies, a chest";
        await player.Play(matches: 0);
        news.Add(string.Join(", ", [last, .. await player.TellNews()]));
        while (news.Count < MatchesOfFirstHour)
        {
            clock.Advance(SecondsPerMatch);
            await player.Play(matches: 1);
            news.Add(string.Join(", ", await player.TellNews()));
        }

        return [.. news];
    }

    /// <returns>The account at the end of each day.</returns>
    private static async Task<EconomyDay[]> Play(AccountServerOptions options, (int Hour, int Matches)[] day, double yuanPerDay, int days, int seed)
    {
        var (clock, store, evenings) = (new TestClock(), new StandInStore(), new EconomyDay[days]);
        clock.Advance(12 * Hour);
        await using var server = Start(options with { Receipts = store }, clock, seed);
        await using var player = new EconomyPlayer(server, store, seed);
        for (var number = 0; number < days; number++)
        {
            player.Yuan += yuanPerDay;
            var now = 0;
            foreach (var (hour, matches) in day)
            {
                clock.Advance((hour - now) * Hour);
                now = hour;
                await player.Play(matches);
            }

            clock.Advance((24 - now) * Hour);
            evenings[number] = await player.EndDay();
        }

        return evenings;
    }

    private static AccountServer Start(AccountServerOptions options, TimeProvider clock, int seed) =>
        new(options with { Clock = clock, Random = new Random(seed), Report = static (place, fault) => Console.Error.WriteLine($"{place}: {fault}") });

    private static void Print(string[][] hours)
    {
        Console.WriteLine("**The first hour**");
        Console.WriteLine();
        Console.WriteLine("| match | new after it |");
        Console.WriteLine("| --: | --- |");
        for (var number = 0; number < MatchesOfFirstHour; number++)
            Console.WriteLine($"| {number + 1} | {hours[0][number]} |");

        Console.WriteLine();
        Console.WriteLine($"Of {Players * MatchesOfFirstHour} first matches, {hours.Sum(static hour => hour.Count(static news => news.Length == 0))} brought nothing new.");
        Console.WriteLine();
    }

    private static void Print(string name, EconomyDay[][] lives)
    {
        Console.WriteLine($"**{name}**");
        Console.WriteLine();
        Console.WriteLine("| day | trophies | league | animals | best level | all levels | levels of items | gold | gems | upgrades | chests opened | chests waiting | cards |");
        Console.WriteLine("|" + string.Concat(Enumerable.Repeat(" --: |", 13)));
        var days = lives[0].Length;
        for (var number = 1; number <= days; number++)
        {
            if (number % Month != 0 && !Evenings.Contains(number))
                continue;

            int[] row =
            [
                number, Median(static day => day.Trophies), Median(static day => day.League), Median(static day => day.Animals), Median(static day => day.BestLevel), Median(static day => day.Levels), Median(static day => day.ItemLevels),
                Median(static day => day.Gold), Median(static day => day.Gems), Median(static day => day.Upgrades), Median(static day => day.ChestsOpened), Median(static day => day.ChestsWaiting), Median(static day => day.Cards),
            ];
            Console.WriteLine($"| {string.Join(" | ", row)} |");

            int Median(Func<EconomyDay, int> get) => lives.Select(life => get(life[number - 1])).Order().ElementAt(Players / 2);
        }

        Console.WriteLine();
        PrintJourneys(lives);
        Console.WriteLine($"Of {Players * days} days, {lives.Sum(static life => life.Count(static day => day.Upgrades == 0))} brought no upgrade, and {lives.Sum(CountIdle)} brought no upgrade, new animal or better item.");
        Console.WriteLine();
        PrintWeeks(lives);
    }

    /// <summary>Prints the news of the first player for each week, and how many weeks of all players had none.</summary>
    private static void PrintWeeks(EconomyDay[][] lives)
    {
        var weeks = lives.Select(static life => life.Chunk(Week).Where(static days => days.Length == Week).Select(static days => days.SelectMany(static day => day.News).ToArray()).ToArray()).ToArray();
        if (weeks[0].Length == 0)
            return;

        Console.WriteLine("| week | never seen before |");
        Console.WriteLine("| --: | --- |");
        foreach (var (number, news) in weeks[0].Take(WeeksToPrint).Index())
            Console.WriteLine($"| {number + 1} | {string.Join(", ", news.GroupBy(static thing => thing.Split(' ')[0]).Select(static kind => $"{kind.Count()} {kind.Key}{(kind.Count() > 1 ? "s" : "")}"))} |");

        Console.WriteLine();
        Console.WriteLine($"Of {weeks.Sum(static life => life.Length)} weeks, {weeks.Sum(static life => life.Count(static news => news.Length == 0))} brought nothing new.");
        Console.WriteLine();
    }

    /// <summary>Prints how many saga maps players complete before the next one begins.</summary>
    private static void PrintJourneys(EconomyDay[][] lives)
    {
        var maps = lives.SelectMany(static life => life.Where(static day => day.Map.Length > 0).GroupBy(static day => day.Map).SkipLast(1)).Select(static map => map.TakeWhile(static day => !day.IsAtEnd).Count() + 1 is var days && days <= map.Count() ? days : 0).ToArray();
        if (maps.Length == 0)
            return;

        int[] ends = [.. maps.Where(static days => days > 0).Order()];
        Console.WriteLine($"Of {maps.Length} saga maps, {ends.Length} were completed{(ends.Length == 0 ? "" : $", usually in {ends[ends.Length / 2]} days")}.");
        Console.WriteLine();
    }

    private static int CountIdle(EconomyDay[] life) =>
        life.Zip(life.Skip(1)).Count(static days => days.Second.Upgrades == 0 && days.Second.Animals == days.First.Animals && days.Second.ItemLevels == days.First.ItemLevels);
}

/// <summary>The state of an account at the end of a day, and the player's activity on that day.</summary>
internal sealed record EconomyDay(int Trophies, int League, int Animals, int BestLevel, int Levels, int ItemLevels, int Gold, int Gems, int Upgrades, int ChestsOpened, int ChestsWaiting, int Cards, string Map, bool IsAtEnd)
{
    /// <summary>Things that the player has or sees for the first time: "animal cat", "event hunt".</summary>
    public IReadOnlyList<string> News { get; init; } = [];
}
