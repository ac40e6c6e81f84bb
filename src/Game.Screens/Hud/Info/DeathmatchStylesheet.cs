using Game.Match.Players;

namespace Game.Screens.Hud.Info;

/// <summary>What to call the end of a fight for points, and in which colour.</summary>
public sealed partial class DeathmatchStylesheet : DataAsset
{
    [Field, TextKey] private string _mvpPlacementKey = "";
    [Field, TextKey] private string _victoryPlacementKey = "";
    [Field, TextKey] private string _drawPlacementKey = "";
    [Field, TextKey] private string _defeatPlacementKey = "";
    [Field, TextKey] private string _fallbackPlacementKey = "";
    [Field] private Color _mvpPlacementColor;
    [Field] private Color _victoryPlacementColor;
    [Field] private Color _drawPlacementColor;
    [Field] private Color _defeatPlacementColor;
    [Field] private Color _fallbackPlacementColor;

    /// <param name="emptyFallback">An unknown place has no name.</param>
    public (string Key, Color Color) GetCustomizationFromRanking(int ranking, bool emptyFallback = false)
    {
        switch (ranking)
        {
            case 1: return (_mvpPlacementKey, _mvpPlacementColor);
            case 2: return (_victoryPlacementKey, _victoryPlacementColor);
            case 3: return (_drawPlacementKey, _drawPlacementColor);
            case 4: return (_defeatPlacementKey, _defeatPlacementColor);
            default:
                Log.Error($"[TDM] DeathmatchStylesheet.GetCustomizationFromRanking() : ranking {ranking} not valid!");
                return GetFallbackCustomization(emptyFallback);
        }
    }

    /// <inheritdoc cref="GetCustomizationFromRanking"/>
    public (string Key, Color Color) GetCustomizationFromResult(PlayerGameResultType result, bool emptyFallback = false)
    {
        switch (result)
        {
            case PlayerGameResultType.Winner: return (_victoryPlacementKey, _victoryPlacementColor);
            case PlayerGameResultType.Loser: return (_defeatPlacementKey, _defeatPlacementColor);
            case PlayerGameResultType.Draw: return (_drawPlacementKey, _drawPlacementColor);
            default:
                Log.Error($"[TDM] DeathmatchStylesheet.GetCustomizationFromResult() : result {result} not valid!");
                return GetFallbackCustomization(emptyFallback);
        }
    }

    public (string Key, Color Color) GetFallbackCustomization(bool emptyFallback) =>
        emptyFallback ? ("", Color.Clear) : (_fallbackPlacementKey, _fallbackPlacementColor);
}
