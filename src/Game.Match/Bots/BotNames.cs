using Game.Platform.Collections;

namespace Game.Match.Bots;

/// <summary>Names that players could have given themselves.</summary>
internal static partial class BotNames
{
    [Dependency] private static partial List Shared { get; }

    public static string Draw() => Shared.Names.Random(Runtime.Current.Random) ?? "";

    private sealed partial class List
    {
        [Dependency] private static partial AssetDatabase Assets { get; }

        public string[] Names { get; } = (Assets.LoadText("BotNames") ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
    }
}
