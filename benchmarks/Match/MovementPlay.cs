/*
 * Plays simulated matches under several network conditions, and prints for each how often players
 * were corrected and seen to stumble. Run chooses the conditions, and Play builds a new
 * PlayedMatch for each, so the counts start afresh every time.
 */
using System.Diagnostics;
using Engine.Network;
using Game.Match.Tests.Movement;

namespace Benchmarks.Match;

/// <summary>Five minutes of twelve players on bad networks: how often they are corrected, and how smoothly others see them move.</summary>
internal static class MovementPlay
{
    /// <summary>
    /// At 20 ticks a second, this is 6000 / 20 = 300 seconds of match time.
    /// </summary>
    private const int Ticks = 6000;

    public static void Run()
    {
        Console.WriteLine($"{Ticks} ticks of 12 players, 3 % loss");
        Play(delay: 0.08, jitter: 0.02, framesPerTick: 1);
        // Only the delay varies here. The pass with 0.08 differs from the one above just in its
        // frames: 3 * 20 = 60 a second instead of 20.
        foreach (var delay in (double[])[0.05, 0.08, 0.15, 0.25])
            Play(delay, jitter: 0.02, framesPerTick: 3);

        Play(delay: 0.1, jitter: 0.1, framesPerTick: 3);
    }

    private static void Play(double delay, double jitter, int framesPerTick)
    {
        var watch = Stopwatch.StartNew();
        // The heading in Run repeats the 12 players and the loss as text, so change them together.
        using var played = new PlayedMatch(players: 12, new NetworkConditions { Delay = delay, Jitter = jitter, Loss = 0.03 }, framesPerTick);
        played.Play(Ticks);
        Console.WriteLine($"{delay * 1000:0} ms delay, {jitter * 1000:0} ms jitter, {framesPerTick * 20} frames a second, in {watch.Elapsed.TotalSeconds:0.0} s:");
        Console.WriteLine($"  corrected by more than 0.03 units: {played.Corrections} of {played.OwnTicks} ticks ({100.0 * played.Corrections / played.OwnTicks:0.00} %)");
        Console.WriteLine($"  seen to stumble: {played.Stumbles} of {played.Sights} sights ({100.0 * played.Stumbles / played.Sights:0.00} %)");
        Console.WriteLine($"  farthest from the server's place at the shown tick: {played.FarthestOff:0.000} units");
    }
}
