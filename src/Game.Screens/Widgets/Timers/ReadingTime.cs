namespace Game.Screens.Widgets;

/// <summary>Adds the remaining seconds to the text of a button that is disabled until players have read something: "Got it! (3s)".</summary>
internal static class ReadingTime
{
    public static string Label(string key, int secondsLeft) => secondsLeft > 0 ? $"{Localize(key)} ({Localize("second_abbreviation", secondsLeft)})" : Localize(key);
}
