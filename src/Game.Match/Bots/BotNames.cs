using Game.Platform.Collections;

namespace Game.Match.Bots;

/// <summary>Names that players could have given themselves.</summary>
internal static class BotNames
{
    public static string Draw() => Runtime.Current.Get<List>().Names.Random(Runtime.Current.Random) ?? "";

    private sealed class List
    {
        public string[] Names { get; } = (AssetDatabase.Current.LoadText("BotNames") ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    }
}
