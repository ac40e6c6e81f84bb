using Game.Account.AbTests;

namespace Game.Account.TrophyRoad;

/// <summary>Tells how far a player is on his trophy road, and what waits for him there.</summary>
public static class TrophyRoadRules
{
    /// <summary>The player's own road, which depends on his A/B group.</summary>
    public static IReadOnlyList<TrophyRoadItem> GetRoad(PlayerAccount account) => account.Config.TrophyRoadConfig.GetItems(account.GetTrophyRoadRevampGroup());

    /// <summary>The rewards that are paid next: the lowest that the season's best trophies have reached and nobody has fetched.</summary>
    public static TrophyRoadItem? FindNextReward(PlayerAccount account) => GetRoad(account).FirstOrDefault(item => IsCollectible(account, item));

    public static bool IsCollectible(PlayerAccount account, TrophyRoadItem item) =>
        item.Rewards.Count > 0 && item.Trophies > account.Player.Data.TrophyRoadClaimed && item.Trophies <= Math.Max(account.Player.Data.Trophies, account.Player.Data.SeasonMaxTrophies);

    /// <summary>How much of a league's part of the road some trophies cover; every place on it counts the same, however far it is from the last.</summary>
    public static float GetProgress(PlayerAccount account, int league, int trophies, IReadOnlyList<TrophyRoadItem> items)
    {
        var (progress, share) = (0f, 1f / items.Count);
        var start = (int)account.Config.LeagueConfig.GetConfigForId(league).TrophiesMin;
        foreach (var end in items.Select(static item => item.Trophies).Where(end => end > start))
        {
            if (trophies <= start)
                break;

            progress += share * Math.Min(1, (trophies - start) / (float)(end - start));
            start = end;
        }

        return progress;
    }
}
