using Game.Account.AbTests;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Game.Account.Collections;

/// <summary>Adds cards to players' albums, and marks rewards for complete chapters and albums.</summary>
public static class CollectionRules
{
    public static bool IsOpen(PlayerAccount account) =>
        account.IsCollectionsEnabled && account.Config.CollectionsConfig.IsLiveOpsCollectionsAvailable((int)account.Player.Data.League, (int)account.Player.Data.Trophies);

    /// <summary>The album that is being collected; null without one. Albums that are only announced do not count.</summary>
    public static Album? FindActive(PlayerAccount account) =>
        account.Get<GetPlayerAlbumsAnswer>().Data.Albums.Where(static album => !album.WarmUp).MaxBy(static album => album.Scheduling?.StartDate?.Seconds ?? 0);

    /// <summary>True if the album has ended. The server starts the next one when the client asks.</summary>
    public static bool IsOver(PlayerAccount account, long now) => FindActive(account)?.Scheduling?.EndDate is { } end && end.Seconds <= now;

    /// <summary>True if the running album lacks no card. Packs that come after its end are kept for the next one.</summary>
    public static bool IsComplete(PlayerAccount account, long now) => FindActive(account)?.GetProgress().IsComplete == true && !IsOver(account, now);

    /// <summary>A card of the active album with its chapter; null if the album lacks it.</summary>
    public static (PlayerCard Card, Chapter Chapter)? FindCard(PlayerAccount account, ulong index)
    {
        foreach (var chapter in FindActive(account)?.Chapters ?? [])
        {
            if (chapter.Sets.SelectMany(static set => set.PlayerCards).FirstOrDefault(card => card.Card.Index == index) is { } found)
                return (found, chapter);
        }

        return null;
    }

    /// <summary>Removes the opened packs and adds their cards to the album. The caller gives the rewards that replace duplicate cards.</summary>
    /// <returns>The chapter's number for each new card.</returns>
    public static IReadOnlyList<int> Unpack(PlayerAccount account, IReadOnlyCollection<Reward> rewards)
    {
        using var _ = account.Hold();
        var packs = account.Get<UnopenedPacks>();
        foreach (var pack in rewards.Where(static reward => reward.IsCollectionsPack))
        {
            if (packs.Data.Packs.FirstOrDefault(unopened => unopened.Type == pack.Type) is { } opened)
                packs.Data.Packs.Remove(opened);
        }

        packs.Touch();
        var chapters = new List<int>();
        foreach (var reward in rewards.Where(static reward => reward.IsCollectionsCard))
        {
            if (!reward.TryGetCardId(out var index) || FindCard(account, index) is not var (card, chapter) || card.Stuck)
                continue;

            card.Stuck = true;
            chapters.Add(chapter.Index);
        }

        NoteAchievements(account);
        return chapters;
    }

    /// <summary>Marks the reward of an album or a chapter as claimed.</summary>
    /// <param name="index">The chapter's number.</param>
    /// <returns>The reward. The caller gives it.</returns>
    /// <exception cref="RequestException">The album or chapter is incomplete, or its reward is already claimed.</exception>
    public static Reward Claim(PlayerAccount account, long albumId, MilestoneType milestone, int index)
    {
        var album = account.Get<GetPlayerAlbumsAnswer>().Data.Albums.FirstOrDefault(album => album.Id == albumId);
        var achievement = milestone == MilestoneType.Album ? album?.Achievement : album?.Chapters.FirstOrDefault(chapter => chapter.Index == index)?.Achievement;
        if (achievement is not { Achieved: true, Claimed: false })
            throw new RequestException(QuenzaCodes.PreconditionFailed, "Nothing waits in the album.");

        achievement.Claimed = true;
        account.Get<GetPlayerAlbumsAnswer>().Touch();
        return achievement.Reward;
    }

    private static void NoteAchievements(PlayerAccount account)
    {
        if (FindActive(account) is not { } album)
            return;

        foreach (var chapter in album.Chapters)
            chapter.Achievement.Achieved |= chapter.GetProgress().IsComplete;

        album.Achievement.Achieved |= album.GetProgress().IsComplete;
        account.Get<GetPlayerAlbumsAnswer>().Touch();
    }
}
