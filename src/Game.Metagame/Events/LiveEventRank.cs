namespace Game.Metagame.Events;

/// <summary>The groups in the ranking of an event.</summary>
public enum LiveEventRank
{
    FirstPlace = 1,
    SecondPlace = 2,
    ThirdPlace = 3,
    Top5Percent = 4,
    Top10Percent = 5,
}

/// <summary>The texts about a player's place in the ranking of an event.</summary>
public static class EventRanks
{
    private const string Placement = "live_ops_event_ranking_placement";

    public static bool HasRank(int placement) => Enum.IsDefined((LiveEventRank)placement);

    public static bool IsTop3(int placement) => placement is >= (int)LiveEventRank.FirstPlace and <= (int)LiveEventRank.ThirdPlace;

    /// <param name="rankStep">The size of a group behind the first three places, in per cent of all players.</param>
    /// <returns>Empty for a player without a rank.</returns>
    public static string GetLocalizedPlacement(int placement, int rankStep, bool withLineBreak = false, bool withBigNumber = false) =>
        !HasRank(placement) ? ""
        : IsTop3(placement) ? withBigNumber ? $"#<size=200>{placement}</size>" : $"#{placement}"
        : Localize(withLineBreak ? Placement + "_with_line_break" : Placement, rankStep * (placement - (int)LiveEventRank.ThirdPlace));
}
