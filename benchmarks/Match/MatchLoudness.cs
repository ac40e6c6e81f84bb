/*
 * Plays whole matches with sound and prints how loud each one was. After every frame, Run draws
 * that tick's sound from the mixer in pieces and feeds them to a meter that is new for each match.
 * All matches share one host, so each has to end before the next begins.
 */
using Game.Match.Flow;
using Game.Match.Simulation;
using Thicket.Views;

namespace Benchmarks.Match;

/// <summary>The loudness of whole matches for a player.</summary>
internal static class MatchLoudness
{
    /// <summary>Sound devices request about as many samples at once.</summary>
    private const int PiecesPerTick = 5;

    /// <param name="matches">The number of matches for each mode.</param>
    /// <param name="modes">The game modes.</param>
    public static void Run(int matches, params ReadOnlySpan<string> modes)
    {
        using var match = new HostedMatch(isHeard: true);
        var audio = match.Audio;
        // The pieces of one tick together cover its duration, so sound and match advance at the
        // same pace.
        var samples = new float[AudioClip.Rate / GameConstants.TicksPerSecond / PiecesPerTick * 2];
        foreach (var mode in modes)
        {
            for (var seed = 0; seed < matches; seed++)
            {
                var own = match.Begin(mode, trophies: 300);
                audio.Calculation.Wait();
                // Seeds start at 0 again for each mode, so the modes are played with the same
                // random sequences.
                var player = new SimplePlayer(own.SceneObject, new Random(seed));
                var (meter, ticks) = (new LoudnessMeter(), 0);
                for (; match.Referee.State == MatchState.Running && player.IsAlive; ticks++)
                {
                    player.Act();
                    match.Frame();
                    for (var i = 0; i < PiecesPerTick; i++)
                    {
                        audio.Mixer.Mix(samples);
                        meter.Add(samples);
                    }
                }

                match.End();
                Console.WriteLine($"{mode}, {ticks / GameConstants.TicksPerSecond} s: {meter}".ReplaceLineEndings(", "));
            }
        }
    }
}
