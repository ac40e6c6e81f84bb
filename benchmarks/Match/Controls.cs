using System.Collections.Concurrent;
using System.Diagnostics;
using Game.Match.Inventory;
using Game.Screens.Tests.Hud;

namespace Benchmarks.Match;

/// <summary>
/// Uses each special, weapon and item on the screen of a client: with finger, mouse and gamepad, tapped, pushed, pushed halfway and cancelled,
/// over a short and a long line, and while something happens to the player.
/// </summary>
/// <remarks>Lists the skills that were not used as often as asked, or did not let their player go.</remarks>
internal static class Controls
{
    private static readonly double[] Delays = [0.04, 0.18];

    /// <param name="part">A part of the names of the ways to try, such as "Gamepad" or "Stun"; empty for all.</param>
    public static void Run(string part)
    {
        Way[] hands = [.. from device in Enum.GetValues<Device>() from gesture in Enum.GetValues<Gesture>() select new Way(0, device, gesture, Mishap.None)];
        Way[] interrupted = [.. from mishap in Enum.GetValues<Mishap>() where mishap != Mishap.None select new Way(0, Device.Finger, Gesture.Push, mishap)];
        Way[] ways = [.. from delay in Delays from way in hands.Concat(interrupted) where $"{way}".Contains(part, StringComparison.OrdinalIgnoreCase) select way with { Delay = delay }];
        var (watch, faults, tries) = (Stopwatch.StartNew(), new ConcurrentQueue<string>(), 0);
        Parallel.ForEach(Partitioner.Create(ways, EnumerablePartitionerOptions.NoBuffering), way =>
        {
            using var match = new ControlMatch { Delay = way.Delay };
            foreach (var animal in ControlMatch.Animals)
            {
                foreach (var slot in match.Become(animal))
                    Try(animal, slot);
            }

            foreach (var item in match.Items)
                Try(item.Name, match.Find(item));

            void Try(object user, InventorySlotType slot)
            {
                Interlocked.Increment(ref tries);
                if (match.Use(slot, way.Device, way.Gesture, way.Mishap) is { } fault)
                    faults.Enqueue($"{user}, {slot}, {way}: {fault}");
            }
        });
        foreach (var fault in faults.Order(StringComparer.Ordinal))
            Console.WriteLine(fault);

        Console.WriteLine($"{faults.Count} faults in {tries} tries, {watch.Elapsed.TotalSeconds:0} s");
    }

    private readonly record struct Way(double Delay, Device Device, Gesture Gesture, Mishap Mishap)
    {
        public override string ToString() => $"{Device} {Gesture}{(Mishap == Mishap.None ? "" : $", {Mishap}")}, {Delay * 1000:0} ms";
    }
}
