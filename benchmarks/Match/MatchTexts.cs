using Engine.Rendering;
using Engine.Ui;
using Game.Match.Flow;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>What a player reads during a match, in the order in which the texts disappear.</summary>
internal static class MatchTexts
{
    private const float LowestVisibleOpacity = 0.1f;
    private const int TicksOfWinners = 6 * GameConstants.TicksPerSecond;

    /// <param name="mode">The game mode.</param>
    /// <param name="seed">Decides what the player does.</param>
    public static void Run(string mode, int seed)
    {
        using var match = new HostedMatch(isHeard: true);
        var player = new SimplePlayer(match.Begin(mode, trophies: 300).SceneObject, new Random(seed));
        var shown = new Dictionary<Text, (string First, string Last, int Since)>();
        for (int tick = 0, rest = TicksOfWinners; rest > 0; tick++, rest -= match.Referee.State == MatchState.Running ? 0 : 1)
        {
            if (player.IsAlive)
                player.Act();

            match.Frame();
            var texts = Runtime.Current.Scenes.FindAll<Text>().Where(IsVisible).ToDictionary(static text => text, static text => text.Value);
            foreach (var (text, (first, last, since)) in shown.ToArray())
            {
                // A number that counts is one text.
                if (texts.TryGetValue(text, out var value) && WithoutNumbers(value) == WithoutNumbers(last))
                {
                    shown[text] = (first, value, since);
                    continue;
                }

                Console.WriteLine($"{(float)since / GameConstants.TicksPerSecond,6:0.0} to {(float)tick / GameConstants.TicksPerSecond,5:0.0} s: {first}{(first == last ? "" : $" ... {last}")}");
                shown.Remove(text);
            }

            foreach (var (text, value) in texts)
                shown.TryAdd(text, (value, value, tick));
        }
    }

    private static string WithoutNumbers(string text) => string.Concat(text.Where(static letter => !char.IsDigit(letter)));

    /// <summary>Whether a text is on the player's screen. Names above animals are not, as they are part of the arena.</summary>
    private static bool IsVisible(Text text)
    {
        if (!text.IsActiveAndEnabled || text.Value.Length == 0 || text.GetComponentInParent<Canvas>() is not { Camera.IsActiveAndEnabled: true })
            return false;

        for (Transform? level = text.Transform; level.Exists(); level = level.Parent)
        {
            if (level.Name == "Names" || level.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: < LowestVisibleOpacity })
                return false;
        }

        return true;
    }
}
