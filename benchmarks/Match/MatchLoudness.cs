using Game.Match.Flow;
using Game.Match.Simulation;
using Thicket.Views;

namespace Benchmarks.Match;

/// <summary>How loud whole matches are for somebody who plays them.</summary>
internal static class MatchLoudness
{
    /// <summary>Devices ask for about as much at once.</summary>
    private const int PiecesPerTick = 5;

    /// <param name="matches">How many are played of each mode.</param>
    /// <param name="modes">What is played.</param>
    public static void Run(int matches, params ReadOnlySpan<string> modes)
    {
        using var match = new HostedMatch(isHeard: true);
        var audio = match.Audio;
        var samples = new float[AudioClip.Rate / GameConstants.TicksPerSecond / PiecesPerTick * 2];
        foreach (var mode in modes)
        {
            for (var seed = 0; seed < matches; seed++)
            {
                var own = match.Begin(mode, trophies: 300);
                audio.Calculation.Wait();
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
