namespace Game.Metagame.Events;

/// <summary>The groups into which the ranking of an event is divided.</summary>
public enum LiveEventRank
{
    FirstPlace = 1,
    SecondPlace = 2,
    ThirdPlace = 3,
    Top5Percent = 4,
    Top10Percent = 5,
}

/// <summary>Tells players where they are in the ranking of an event.</summary>
public static class EventRanks
{
    private const string Placement = "live_ops_event_ranking_placement";

    public static bool HasRank(int placement) => Enum.IsDefined((LiveEventRank)placement);

    public static bool IsTop3(int placement) => placement is >= (int)LiveEventRank.FirstPlace and <= (int)LiveEventRank.ThirdPlace;

    /// <param name="rankStep">How many percent of the players the group behind the first three holds; the next one ends at twice as many.</param>
    /// <returns>Empty for who has no rank.</returns>
    public static string GetLocalizedPlacement(int placement, int rankStep, bool withLineBreak = false, bool withBigNumber = false) =>
        !HasRank(placement) ? ""
        : IsTop3(placement) ? withBigNumber ? $"#<size=200>{placement}</size>" : $"#{placement}"
        : Localize(withLineBreak ? Placement + "_with_line_break" : Placement, rankStep * (placement - (int)LiveEventRank.ThirdPlace));
}
