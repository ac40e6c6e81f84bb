using System.Globalization;
using Game.Account.BattlePass;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.BattlePass;

/// <summary>How far the player is on the battle pass.</summary>
/// <remarks>Both lanes have the same tiers, so that a tier's number holds in either.</remarks>
public sealed class MetagameBattlePassRoadCache(MetagameCacheCollection caches) : MetagameCache<MetagameBattlePassRoadCache, DataBattlePassRoad>(caches)
{
    public bool IsActive => Pass is { FreeRoad.Count: > 0 };

    /// <summary>The season's battle pass; empty while there is none.</summary>
    public string Id => Pass?.BattlePassId ?? "";

    public int Score => Pass?.Score ?? 0;

    /// <summary>The points of the last tier for which the player was paid.</summary>
    public int FreeClaimed => Pass?.FreeClaimed ?? 0;

    /// <inheritdoc cref="FreeClaimed"/>
    public int PremiumClaimed => Pass?.PremiumClaimed ?? 0;

    /// <summary>The points that the player had when he last looked at the road; a new road begins without any.</summary>
    public int LastSeenScore =>
        PlayerPreferences.LastSeenBattlePassScore.Split(':') is [var pass, var points] && pass == Id && int.TryParse(points, CultureInfo.InvariantCulture, out var score) ? Math.Min(score, Score) : 0;

    public IReadOnlyList<PlayerBattlePassPoint> FreeRoad => BattlePassRules.GetRoad(Account, isPremium: false);
    public IReadOnlyList<PlayerBattlePassPoint> PremiumRoad => BattlePassRules.GetRoad(Account, isPremium: true);
    public bool IsCompleted => PremiumRoad is [.., var last] && Score >= last.ScoreRequired;
    public IReadOnlyList<Reward> FreeRewards => GetRewards(FreeRoad);
    public IReadOnlyList<Reward> PremiumRewards => GetRewards(PremiumRoad);

    /// <summary>What stands out on the road, that of subscribers first.</summary>
    public IReadOnlyList<Reward> BigRewards => GetRewards(PremiumRoad.Concat(FreeRoad).Where(static tier => tier.IsBigReward));

    private PlayerBattlePass? Pass => Data.PlayerBattlePass;

    /// <summary>The points, and those with which the present tier began and ends; both 0 when there is none left.</summary>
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

    /// <summary>Remembers that the player has seen how far he is.</summary>
    public void MarkScoreSeen() => PlayerPreferences.LastSeenBattlePassScore = string.Create(CultureInfo.InvariantCulture, $"{Id}:{Score}");

    public bool HasRewardsToCollect() => BattlePassRules.FindOpenTier(Account, isPremium: false, Clock.Now()) != null || BattlePassRules.FindOpenTier(Account, isPremium: true, Clock.Now()) != null;

    /// <summary>Counts what a match has brought, as the server does.</summary>
    /// <param name="killsCount">Guards count, too.</param>
    public void IncreaseBattlePassPointsWithKills(int killsCount) => BattlePassRules.AddKills(Account, killsCount);

    private static IReadOnlyList<Reward> GetRewards(IEnumerable<PlayerBattlePassPoint> tiers) => [.. tiers.SelectMany(static tier => tier.Rewards?.Rewards ?? [])];
}
