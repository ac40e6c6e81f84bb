/*
 * Turns a final position or a match result into a title key and a colour, both set as data on the
 * asset. The two lookups share the victory, draw and defeat pairs, and only the one by ranking can
 * give the MVP pair. An input without a case is logged as an error and then answered by
 * GetFallbackCustomization, so the caller gets a pair and not an exception.
 */
using Game.Match.Players;
using Game.Platform.Texts;

namespace Game.Screens.Hud;

/// <summary>The titles and colours for the results of a deathmatch.</summary>
public sealed partial class DeathmatchStylesheet : DataAsset
{
    [Field, TextKey] public string MvpPlacementKey { get; set; } = "";
    [Field, TextKey] public string VictoryPlacementKey { get; set; } = "";
    [Field, TextKey] public string DrawPlacementKey { get; set; } = "";
    [Field, TextKey] public string DefeatPlacementKey { get; set; } = "";
    [Field, TextKey] public string FallbackPlacementKey { get; set; } = "";
    [Field] private Color _mvpPlacementColor;
    [Field] private Color _victoryPlacementColor;
    [Field] private Color _drawPlacementColor;
    [Field] private Color _defeatPlacementColor;
    [Field] private Color _fallbackPlacementColor;

    /// <param name="emptyFallback">Whether an unknown position gets an empty title.</param>
    public (string Key, Color Color) GetCustomizationFromRanking(int ranking, bool emptyFallback = false)
    {
        // Positions count from 1, and the third borrows the draw pair: 1 gives MVP, 2 victory, 3
        // draw, 4 defeat. A 0 or a 5 ends in the default case.
        switch (ranking)
        {
            case 1: return (MvpPlacementKey, _mvpPlacementColor);
            case 2: return (VictoryPlacementKey, _victoryPlacementColor);
            case 3: return (DrawPlacementKey, _drawPlacementColor);
            case 4: return (DefeatPlacementKey, _defeatPlacementColor);
            default:
                Log.Error($"[TDM] DeathmatchStylesheet.GetCustomizationFromRanking() : ranking {ranking} not valid!");
                return GetFallbackCustomization(emptyFallback);
        }
    }

    /// <inheritdoc cref="GetCustomizationFromRanking"/>
    public (string Key, Color Color) GetCustomizationFromResult(PlayerGameResultType result, bool emptyFallback = false)
    {
        // A winner gets the victory pair here, while position 1 in the ranking gets the MVP pair.
        switch (result)
        {
            case PlayerGameResultType.Winner: return (VictoryPlacementKey, _victoryPlacementColor);
            case PlayerGameResultType.Loser: return (DefeatPlacementKey, _defeatPlacementColor);
            case PlayerGameResultType.Draw: return (DrawPlacementKey, _drawPlacementColor);
            default:
                Log.Error($"[TDM] DeathmatchStylesheet.GetCustomizationFromResult() : result {result} not valid!");
                return GetFallbackCustomization(emptyFallback);
        }
    }

    /// <summary>
    /// Logs nothing, so it also suits a caller that knows it has no result. The empty variant pairs
    /// an empty title with a transparent colour.
    /// </summary>
    public (string Key, Color Color) GetFallbackCustomization(bool emptyFallback) =>
        emptyFallback ? ("", Color.Clear) : (FallbackPlacementKey, _fallbackPlacementColor);
}
