using System.Globalization;
using Protos;

namespace Benchmarks.Match;

/// <summary>Finds animals that win much more or less often than their fair share, when bots play all animals as players would.</summary>
internal static class Balance
{
    private const int MatchesPerNews = 100;

    /// <param name="count">The number of matches, which are played on all cores.</param>
    /// <param name="options">
    /// The mode, solo by default; level=6, counted from 0; strategy=Master, the skill of the bots; ahead=3, to put half of them up to that
    /// many levels above the others; items=bomb_fuel,clown_nose, the only items that bots may have;
    /// seed=1 for the first match, with the next number for each further one; rows=FILE for a line about each animal in each match.
    /// </param>
    public static void Run(int count, params string[] options)
    {
        var mode = Array.Find(options, static option => !option.Contains('=')) ?? "solo";
        var (level, ahead, seed) = (int.Parse(Find("level", "6"), CultureInfo.InvariantCulture), int.Parse(Find("ahead", "0"), CultureInfo.InvariantCulture), int.Parse(Find("seed", "1"), CultureInfo.InvariantCulture));
        var strategy = Enum.Parse<BotStrategy>(Find("strategy", nameof(BotStrategy.Master)), ignoreCase: true);
        var items = Find("items", "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        using var rows = Find("rows", "") is { Length: > 0 } file ? new StreamWriter(file, append: true) { AutoFlush = true } : null;
        MeasuredMinds.Add();
        if (MeasuredMinds.FindMissing() is { Count: > 0 } missing)
            Console.WriteLine($"No mind plays {string.Join(", ", missing)}: docs/animals.md tells how to write one.");

        var (all, specials, begun, ended, adding) = (new AnimalTally(), new SpecialTally(), 0, 0, new Lock());
        var tables = Enumerable.Range(0, Math.Min(Environment.ProcessorCount, count)).Select(_ => new Thread(Play)).ToArray();
        Array.ForEach(tables, static table => table.Start());
        Array.ForEach(tables, static table => table.Join());
        specials.Print();
        all.PrintCircumstances();
        all.Print();
        if (mode != "solo")
            all.PrintOutside(0.5, 2);

        all.PrintOutside(0.6, 1.6);

        string Find(string name, string otherwise) =>
            Array.Find(options, option => option.StartsWith($"{name}=", StringComparison.Ordinal)) is { } given ? given[(name.Length + 1)..] : otherwise;

        void Play()
        {
            using var match = new BalanceMatch(level, strategy, ahead, items);
            var (tally, uses) = (new AnimalTally(), new SpecialTally());
            while (Interlocked.Increment(ref begun) is var number && number <= count)
            {
                match.Play(mode, seed + number - 1, referee =>
                {
                    tally.Begin(referee);
                    uses.Begin(referee);
                });
                var lines = tally.End();
                match.End();
                lock (adding)
                {
                    foreach (var line in lines)
                        rows?.WriteLine($"{mode}\t{seed + number - 1}\t{line}");

                    if (++ended % MatchesPerNews == 0)
                        Console.WriteLine($"{ended} of {count} matches have ended");
                }
            }

            lock (adding)
            {
                all.Add(tally);
                specials.Add(uses);
            }
        }
    }
}
