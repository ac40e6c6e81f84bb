using System.Collections.Concurrent;
using System.Diagnostics;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Screens.Tests.Hud;

namespace Benchmarks.Match;

/// <summary>
/// Uses each special, weapon and item on the screen of a client: with finger, mouse and gamepad, tapped, pushed, pushed halfway and cancelled,
/// over a short and a long line, and while something happens to the player: during the aim, and around the tick in which the server hears of the use.
/// </summary>
/// <remarks>Lists the skills that were not used as often as asked, or did not let their player go.</remarks>
internal static class Controls
{
    private static readonly double[] Delays = [0.04, 0.18];

    /// <param name="part">A part of the names of the ways to try, such as "Gamepad" or "Stun"; empty for all.</param>
    public static void Run(string part)
    {
        Way[] hands = [.. from device in Enum.GetValues<Device>() from gesture in Enum.GetValues<Gesture>() select new Way(0, device, gesture, Mishap.None, null)];
        Way[] interrupted =
        [
            .. from mishap in Enum.GetValues<Mishap>()
               from ticksLate in (int?[])[null, -1, 0, 1]
               where mishap != Mishap.None && (mishap != Mishap.LostLine || ticksLate == null)
               select new Way(0, Device.Finger, Gesture.Push, mishap, ticksLate),
        ];
        Way[] ways = [.. from delay in Delays from way in hands.Concat(interrupted).Select(way => way with { Delay = delay }) where $"{way}".Contains(part, StringComparison.OrdinalIgnoreCase) select way];
        var (watch, faults, tries) = (Stopwatch.StartNew(), 0, 0);

        // Deathmatches are short, so each animal has its own one.
        var jobs = ways.SelectMany(static way => way.Mishap == Mishap.Death ? ControlMatch.Animals.Chunk(1) : [[.. ControlMatch.Animals]], static (way, animals) => (way, animals));
        var onAllCores = new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount };
        Parallel.ForEach(Partitioner.Create(jobs, EnumerablePartitionerOptions.NoBuffering), onAllCores, job => Play(job.way, job.animals));
        Console.WriteLine($"{faults} faults in {tries} tries, {watch.Elapsed.TotalSeconds:0} s");

        void Play(Way way, CharacterEnum[] animals)
        {
            using var match = new ControlMatch(way.Mishap switch { Mishap.Death => "deathmatch", Mishap.Fall => "duo", _ => "solo" }) { Delay = way.Delay };
            foreach (var animal in animals)
            {
                foreach (var slot in match.Become(animal))
                {
                    Try(animal, slot);
                    if (way.Mishap == Mishap.Death)
                        match.Become(animal);
                }
            }

            foreach (var item in animals.Length > 1 ? match.Items : [])
                Try(item.Name, match.Find(item));

            void Try(object user, InventorySlotType slot)
            {
                Interlocked.Increment(ref tries);
                if (match.Use(slot, way.Device, way.Gesture, way.Mishap, way.TicksLate) is not { } fault)
                    return;

                Interlocked.Increment(ref faults);
                Console.WriteLine($"{user}, {slot}, {way}: {fault}");
            }
        }
    }

    private readonly record struct Way(double Delay, Device Device, Gesture Gesture, Mishap Mishap, int? TicksLate)
    {
        public override string ToString() => $"{Device} {Gesture}{(Mishap == Mishap.None ? "" : $", {Mishap}")}{(TicksLate is { } ticks ? $" {ticks} ticks after the arrival" : "")}, {Delay * 1000:0} ms";
    }
}
