using Engine.Rendering;
using Engine.Ui;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Platform.Preferences;
using Game.Screens.Hud;

namespace Benchmarks.Match;

/// <summary>Lists what a player reads from the landing map to the winners, in the order in which the texts appear.</summary>
internal sealed class MatchTexts
{
    private const float LowestVisibleOpacity = 0.1f;
    private const int TicksOfWinners = 6 * GameConstants.TicksPerSecond;

    /// <summary>Time for which a beaten player looks at the card before watching others.</summary>
    private const int TicksOfCard = 4 * GameConstants.TicksPerSecond;

    private readonly Dictionary<Text, Line> _shown = [];
    private readonly List<Line> _lines = [];
    private int _frame;

    /// <param name="mode">The game mode.</param>
    /// <param name="seed">Decides what the player does.</param>
    /// <param name="language">The language's id; null for that of the system.</param>
    public static void Run(string mode, int seed, string? language)
    {
        using var match = new HostedMatch(isHeard: true);
        PlayerPreferences.Language = language ?? PlayerPreferences.Language;
        Runtime.Current.Set(new MatchExit());
        var texts = new MatchTexts();
        match.FrameEnded += texts.Look;
        var player = new SimplePlayer(match.Begin(mode, trophies: 300, counts: true).SceneObject, new Random(seed));
        var (start, card) = (texts._frame, TicksOfCard);
        for (var rest = TicksOfWinners; rest > 0; rest -= match.Referee.State == MatchState.Running ? 0 : 1)
        {
            if (player.IsAlive)
                player.Act();
            else if (Runtime.Current.Scenes.FindFirst<GameplayDeathView>() is { HasAppeared: true } death && --card == 0)
                death.Continue();

            match.Frame();
        }

        texts.Write(start);
    }

    private void Look()
    {
        var texts = Runtime.Current.Scenes.FindAll<Text>().Where(IsVisible).ToHashSet();
        foreach (var (text, line) in _shown.ToArray())
        {
            // A number that counts is one text.
            if (texts.Contains(text) && WithoutNumbers(text.Value) == WithoutNumbers(line.Last))
                line.Last = text.Value;
            else
                _shown.Remove(text);
        }

        _frame++;
        foreach (var text in texts)
        {
            if (!_shown.TryGetValue(text, out var line))
                _lines.Add(_shown[text] = line = new Line(text.Value, _frame, text.Transform.Parent.Exists() ? text.Transform.Parent.Parent : null) { Last = text.Value });

            line.End = _frame;
        }
    }

    /// <summary>Writes texts that stand together in one line. Times are in seconds since the start of the match.</summary>
    private void Write(int start)
    {
        foreach (var together in _lines.GroupBy(static line => (line.Begin, line.End, line.Place)))
        {
            var text = string.Join(" | ", together.Select(static line => line.First == line.Last ? line.First : $"{line.First} ... {line.Last}"));
            Console.WriteLine($"{ToSeconds(together.Key.Begin),6:0.0} to {ToSeconds(together.Key.End),5:0.0} s: {text}");
        }

        float ToSeconds(int frame) => (float)(frame - start) / GameConstants.TicksPerSecond;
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

    /// <param name="Place">The element that contains the text and those beside it.</param>
    private sealed record Line(string First, int Begin, Transform? Place)
    {
        public string Last { get; set; } = "";

        public int End { get; set; }
    }
}
