using Game.Platform.Collections;
using Game.Platform.Device;
using Game.Platform.Texts;

namespace Game.Match.Bots;

/// <summary>Names for bots that players could have chosen. Most are Chinese. Matches hosted in another language show their Latin spelling.</summary>
internal static partial class BotNames
{
    [Dependency] private static partial List Shared { get; }

    private static bool ReadsChinese => (LocalizationManager.SelectedLanguage is { Length: > 0 } chosen ? chosen : Region.Locale).StartsWith("zh", StringComparison.OrdinalIgnoreCase);

    public static string Draw()
    {
        var spellings = Shared.Names.Random(Runtime.Current.Random) ?? [""];
        return ReadsChinese ? spellings[0] : spellings[^1];
    }

    private sealed partial class List
    {
        [Dependency] private static partial AssetDatabase Assets { get; }

        /// <summary>All spellings of each name, the Chinese one first.</summary>
        public string[][] Names { get; } =
            [.. (Assets.LoadText("BotNames") ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(static line => line.Split('\t'))];
    }
}
