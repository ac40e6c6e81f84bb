using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.BattlePass;

/// <summary>Counts points on the season's battle pass, and tells which rewards are due. One of its two roads is for subscribers.</summary>
public static class BattlePassRules
{
    /// <summary>The player's battle pass; null without one.</summary>
    public static PlayerBattlePass? Find(PlayerAccount account) => account.BattlePassRoad.Data.PlayerBattlePass;

    /// <summary>The tiers of a road, lowest first.</summary>
    public static IReadOnlyList<PlayerBattlePassPoint> GetRoad(PlayerAccount account, bool isPremium) =>
        Find(account) is { } pass ? [.. (isPremium ? pass.PremiumRoad : pass.FreeRoad).OrderBy(static tier => tier.ScoreRequired)] : [];

    /// <summary>The lowest tier that the player has reached but not claimed; null without one.</summary>
    public static PlayerBattlePassPoint? FindOpenTier(PlayerAccount account, bool isPremium, long now)
    {
        if (Find(account) is not { } pass || (isPremium && !SubscriptionRules.IsSubscriber(account, now)))
            return null;

        var claimed = isPremium ? pass.PremiumClaimed : pass.FreeClaimed;
        return GetRoad(account, isPremium).FirstOrDefault(tier => tier.ScoreRequired > claimed && tier.ScoreRequired <= pass.Score);
    }

    /// <summary>True if the player has reached the last tier, so that further points are of no use.</summary>
    public static bool IsComplete(PlayerAccount account) => GetRoad(account, isPremium: true) is [.., var last] && Find(account)!.Score >= last.ScoreRequired;

    /// <summary>Adds the points for the kills of a match, including guards.</summary>
    public static void AddKills(PlayerAccount account, int kills) => AddPoints(account, kills * account.Config.BattlePassRoadConfig.PointsPerKill);

    public static void AddPoints(PlayerAccount account, int points)
    {
        if (points <= 0 || Find(account) is not { } pass)
            return;

        pass.Score = (int)Math.Min(int.MaxValue, (long)pass.Score + points);
        account.BattlePassRoad.Touch();
    }

    /// <summary>Marks the lowest unclaimed tier of a road as claimed.</summary>
    /// <returns>The tier. The caller gives its rewards.</returns>
    /// <exception cref="RequestException">No tier can be claimed, or the client's battle pass is an earlier one.</exception>
    public static PlayerBattlePassPoint Claim(PlayerAccount account, string passId, bool isPremium, long now)
    {
        if (Find(account)?.BattlePassId != passId || FindOpenTier(account, isPremium, now) is not { } tier)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "No reward waits on this road.");

        SetClaimed(account, isPremium, tier.ScoreRequired);
        return tier;
    }

    /// <param name="score">The points of the last claimed tier.</param>
    public static void SetClaimed(PlayerAccount account, bool isPremium, int score)
    {
        if (Find(account) is not { } pass)
            return;

        if (isPremium)
            pass.PremiumClaimed = score;
        else
            pass.FreeClaimed = score;

        account.BattlePassRoad.Touch();
    }

    /// <summary>The most points that the player can buy at once, up to the last tier that one purchase may cover. None after the end of the season,
    /// when they could reach the next battle pass.</summary>
    public static int GetMostPointsToBuy(PlayerAccount account, long now) =>
        Find(account) is { } pass && (long)pass.EndsAt > now
            ? GetRoad(account, isPremium: true).Where(tier => tier.ScoreRequired > pass.Score).Take(account.Config.BattlePassRoadConfig.MaxTiersBuyAtATime).LastOrDefault()?.ScoreRequired - pass.Score ?? 0
            : 0;

    /// <summary>Buys points with gems.</summary>
    /// <exception cref="RequestException">The player cannot buy this many points, or cannot pay.</exception>
    public static void BuyPoints(PlayerAccount account, int points, long now)
    {
        var price = account.Config.BattlePassRoadConfig.GetPointsCost(points);
        if (points <= 0 || points > GetMostPointsToBuy(account, now) || account.Wallet.Gems < price)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player cannot buy {points} points.");

        using var _ = account.Hold();
        AddPoints(account, points);
        account.Wallet.SpendGems(price);
    }
}
