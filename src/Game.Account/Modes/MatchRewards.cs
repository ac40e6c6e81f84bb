using Protos;

namespace Game.Account.Modes;

/// <summary>The trophies and chest units for each placement in a game mode. Placement 1 is the best.</summary>
public sealed class MatchRewards(GameModeMatchRewards table, bool isDeathmatch)
{
    /// <param name="numMatches">The number of matches that the player has finished. The first ones give a bonus.</param>
    /// <param name="mvpValue">The player's performance, which replaces the placement in deathmatches.</param>
    /// <param name="bonusChestUnits">The bonus, which is included in the result.</param>
    public int GetChestPoints(int placement, int numMatches, float mvpValue, out int bonusChestUnits)
    {
        bonusChestUnits = numMatches < table.BonusChestUnits.Count ? At(table.BonusChestUnits[numMatches].Row, placement) : 0;
        return At(table.ChestUnits, isDeathmatch ? PlacementOf(mvpValue) : placement) + bonusChestUnits;
    }

    public int GetDeltaTrophies(int placement, int trophies) => Delta(table.TrophyRanges, table.TrophyDeltasByRange, placement, trophies);

    public int GetBotDeltaTrophies(int placement, int trophies) => Delta(table.BotTrophyRanges, table.BotTrophyDeltasByRange, placement, trophies);

    /// <summary>The number of placements in the table.</summary>
    public int Places => table.TrophyDeltasByRange.Count > 0 ? table.TrophyDeltasByRange[0].Row.Count : 0;

    private int PlacementOf(float mvpValue) =>
        table.MvpValuePlacements.FirstOrDefault(entry => entry.Value <= mvpValue)?.Placement ?? table.ChestUnits.Count;

    private static int Delta(IReadOnlyList<int> ranges, IReadOnlyList<GameModePlacementRow> rows, int placement, int trophies)
    {
        var range = RangeOf(ranges, trophies);
        return range >= 0 && range < rows.Count ? At(rows[range].Row, placement) : 0;
    }

    private static int RangeOf(IReadOnlyList<int> ranges, int trophies)
    {
        for (var index = ranges.Count - 1; index >= 0; index--)
        {
            if (ranges[index] <= trophies)
                return index;
        }

        return -1;
    }

    /// <summary>The value for a placement. Guards also take placements, so there may be more than the table has; those give nothing.</summary>
    private static int At(IReadOnlyList<int> row, int placement) => placement >= 1 && placement <= row.Count ? row[placement - 1] : 0;
}
