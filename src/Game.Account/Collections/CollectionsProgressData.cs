using Protos;

namespace Game.Account.Collections;

/// <summary>The number of cards in a set, a chapter or an album, and how many of them the player has.</summary>
public readonly record struct CollectionsProgressData(int TotalOfCards, int TotalOfStuckCards)
{
    /// <summary>The collected share, from 0 to 1; 1 if there are no cards.</summary>
    public float Progress => TotalOfCards == 0 ? 1 : (float)TotalOfStuckCards / TotalOfCards;

    public bool IsComplete => TotalOfStuckCards >= TotalOfCards;
}

/// <summary>Computes the player's progress with albums, chapters and sets.</summary>
public static class CollectionsProgress
{
    public static CollectionsProgressData GetProgress(this Set collectionsSet) => Count(collectionsSet.PlayerCards);

    public static CollectionsProgressData GetProgress(this Chapter chapter) => Count(chapter.Sets.SelectMany(static set => set.PlayerCards));

    public static CollectionsProgressData GetProgress(this Album album) => Count(album.Chapters.SelectMany(static chapter => chapter.Sets).SelectMany(static set => set.PlayerCards));

    /// <summary>True if the reward is earned but not claimed.</summary>
    public static bool CanBeClaimed(this Achievement achievement) => achievement is { Achieved: true, Claimed: false };

    /// <param name="index">From 1.</param>
    public static Chapter? GetChapter(this Album album, int index) => album.Chapters.ElementAtOrDefault(index - 1);

    private static CollectionsProgressData Count(IEnumerable<PlayerCard> cards)
    {
        var (all, stuck) = (0, 0);
        foreach (var card in cards)
            (all, stuck) = (all + 1, stuck + (card.Stuck ? 1 : 0));

        return new CollectionsProgressData(all, stuck);
    }
}
