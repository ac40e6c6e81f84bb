using System.Diagnostics;
using Game.Match.Tests.Specials;

namespace Benchmarks.Match;

/// <summary>
/// Lets every two animals use their specials on each other: at once, one after the other, and while one of them is knocked down.
/// </summary>
/// <remarks>Lists the animals that are still held, hidden, slow or seen at a wrong place long after it, and the errors in the log.</remarks>
internal static class Duels
{
    private const int Threads = 2;

    private static readonly int[] Leads = [-14, -6, 0, 6, 14];

    /// <summary>The ticks from the later special until one of the two is knocked down.</summary>
    private static readonly int[] Falls = [0, 8];

    public static void Run()
    {
        var (watch, faults) = (Stopwatch.StartNew(), 0);
        Parallel.For(0, Threads, thread =>
        {
            using var duels = new SpecialDuels();
            for (var round = thread; round < duels.Rounds; round += Threads)
            {
                foreach (var lead in Leads)
                {
                    Tell(duels.Play(round, lead));
                    foreach (var fall in Falls)
                    {
                        Tell(duels.Play(round, lead, Math.Abs(lead) + fall, isFirstFalling: false));
                        Tell(duels.Play(round, lead, Math.Abs(lead) + fall, isFirstFalling: true));
                    }
                }
            }
        });
        Console.WriteLine($"{faults} faults, {watch.Elapsed.TotalSeconds:0} s");

        void Tell(List<string> left)
        {
            Interlocked.Add(ref faults, left.Count);
            left.ForEach(Console.WriteLine);
        }
    }
}
