using System.Globalization;
using Game.Account.BattlePass;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.BattlePass;

/// <summary>The player's progress on the battle pass.</summary>
/// <remarks>Both roads have the same tiers, so a tier's index is valid for both.</remarks>
public sealed class MetagameBattlePassRoadCache(MetagameCacheCollection caches) : MetagameCache<MetagameBattlePassRoadCache, DataBattlePassRoad>(caches)
{
    public bool IsActive => Pass is { FreeRoad.Count: > 0 };

    /// <summary>The id of the season's battle pass; empty if there is none.</summary>
    public string Id => Pass?.BattlePassId ?? "";

    public int Score => Pass?.Score ?? 0;

    /// <summary>The points of the last claimed tier.</summary>
    public int FreeClaimed => Pass?.FreeClaimed ?? 0;

    /// <inheritdoc cref="FreeClaimed"/>
    public int PremiumClaimed => Pass?.PremiumClaimed ?? 0;

    /// <summary>The points that the player had when last looking at the road; 0 for a new road.</summary>
    public int LastSeenScore =>
        PlayerPreferences.LastSeenBattlePassScore.Split(':') is [var pass, var points] && pass == Id && int.TryParse(points, CultureInfo.InvariantCulture, out var score) ? Math.Min(score, Score) : 0;

    public IReadOnlyList<PlayerBattlePassPoint> FreeRoad => BattlePassRules.GetRoad(Account, isPremium: false);
    public IReadOnlyList<PlayerBattlePassPoint> PremiumRoad => BattlePassRules.GetRoad(Account, isPremium: true);
    public bool IsCompleted => BattlePassRules.IsComplete(Account);
    public IReadOnlyList<Reward> FreeRewards => GetRewards(FreeRoad);
    public IReadOnlyList<Reward> PremiumRewards => GetRewards(PremiumRoad);

    /// <summary>The highlighted rewards, with those for subscribers first.</summary>
    public IReadOnlyList<Reward> BigRewards => GetRewards(PremiumRoad.Concat(FreeRoad).Where(static tier => tier.IsBigReward));

    private PlayerBattlePass? Pass => Data.PlayerBattlePass;

    /// <summary>The player's points, and the points at which the present tier begins and ends; both 0 after the last tier.</summary>
    public (int Score, int From, int To) GetProgressForCurrentTier()
    {
        var before = 0;
        foreach (var tier in PremiumRoad)
        {
            if (tier.ScoreRequired > Score)
                return (Score, before, tier.ScoreRequired);

            before = tier.ScoreRequired;
        }

        return (Score, 0, 0);
    }

    /// <summary>Stores that the player has seen the present score.</summary>
    public void MarkScoreSeen() => PlayerPreferences.LastSeenBattlePassScore = string.Create(CultureInfo.InvariantCulture, $"{Id}:{Score}");

    public bool HasRewardsToCollect() => BattlePassRules.FindOpenTier(Account, isPremium: false, Clock.Now()) != null || BattlePassRules.FindOpenTier(Account, isPremium: true, Clock.Now()) != null;

    /// <summary>Adds the points of a match, by the same rules as the server.</summary>
    /// <param name="killsCount">Includes guards.</param>
    public void IncreaseBattlePassPointsWithKills(int killsCount) => BattlePassRules.AddKills(Account, killsCount);

    private static IReadOnlyList<Reward> GetRewards(IEnumerable<PlayerBattlePassPoint> tiers) => [.. tiers.SelectMany(static tier => tier.Rewards?.Rewards ?? [])];
}
