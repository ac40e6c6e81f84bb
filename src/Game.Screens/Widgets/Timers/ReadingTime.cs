namespace Game.Screens.Widgets;

/// <summary>Writes on a button how long players can only read before they can press it: "Got it! (3s)".</summary>
internal static class ReadingTime
{
    public static string Label(string key, int secondsLeft) => secondsLeft > 0 ? $"{Localize(key)} ({Localize("second_abbreviation", secondsLeft)})" : Localize(key);
}
