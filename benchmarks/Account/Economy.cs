using Backend.Hosting;
using Backend.Tests;
using Protos;

namespace Benchmarks.Account;

/// <summary>Lets players live through a month of the second game, by its real rules, and prints what they have on each day.</summary>
internal static class Economy
{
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
        foreach (var (name, day) in Habits)
        {
            var clock = new TestClock();
            clock.Advance(12 * Hour);
            await using var server = new AccountServer(options with { Clock = clock, Random = new Random(1), Report = static (place, fault) => Console.Error.WriteLine($"{place}: {fault}") });
            await using var player = new EconomyPlayer(server);
            Console.WriteLine($"### {name}");
            Console.WriteLine();
            Console.WriteLine("| day | trophies | league | animals | best level | levels | gold | gems | upgrades | chests opened | chests waiting |");
            Console.WriteLine("| --: | --: | --: | --: | --: | --: | --: | --: | --: | --: | --: |");
            for (var number = 1; number <= Days; number++)
            {
                var now = 0;
                foreach (var (hour, matches) in day)
                {
                    clock.Advance((hour - now) * Hour);
                    now = hour;
                    await player.Play(matches);
                }

                clock.Advance((24 - now) * Hour);
                Console.WriteLine($"| {number} | {await player.Describe()} |");
            }

            Console.WriteLine();
        }
    }
}
