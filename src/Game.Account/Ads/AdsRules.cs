using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Protos;

namespace Game.Account.Ads;

/// <summary>Counts the ads that a player watches, and determines their rewards.</summary>
public static class AdsRules
{
    private const string Group = "ads_reward_road";

    public static AdsSegment GetSegment(PlayerAccount account) => (AdsSegment)account.Get<DataAdsSegment>().Data.Segment;

    /// <summary>The player's ad settings; null if the player gets no ads.</summary>
    public static AdsConfigSpec? GetSpec(PlayerAccount account) => account.Config.AdsConfig.GetActiveSpecForAbTestGroup(account.GetAbTestGroupByKey(Group));

    /// <inheritdoc cref="GetSpec"/>
    public static AdsRewardRoad? GetActiveRoad(PlayerAccount account, long now) => GetSpec(account)?.GetActiveRoad(now);

    /// <summary>The number of ads that the player has watched on the active road.</summary>
    public static int GetWatched(PlayerAccount account, long now) =>
        GetActiveRoad(account, now) is { } road && (long)account.Ads.Data.LastTimeWatchedAd >= road.StartsAt ? account.Ads.Data.AmountOfWatchedAds : 0;

    public static bool CanWatch(PlayerAccount account, long now) => GetWatched(account, now) < (GetActiveRoad(account, now)?.GetWatchedAdsLimit() ?? 0);

    /// <summary>The reward for the next ad, which may be a random one that is not drawn yet.</summary>
    public static Reward GetNextReward(PlayerAccount account, long now)
    {
        var next = GetActiveRoad(account, now)!.Spec.AdsRewards[GetWatched(account, now)];
        return OfLeague(account, next.Reward, next.AmountByLeague);
    }

    /// <summary>The best possible rewards of the road's last ad: the characters
    /// that the player lacks if its chest can hold a new one, else gems.</summary>
    public static IReadOnlyList<Reward> GetTooltipRewards(PlayerAccount account, long now)
    {
        if (GetActiveRoad(account, now)?.Spec.AdsRewards is not [.., var last])
            return [];

        var pool = account.Config.ChestConfig.GetGambleChestSpec(last.Reward.Type, (int)account.Player.Data.League)?.RewardsPool.Select(entry => entry.GetReward(CharacterRules.HasAll(account))).ToArray() ?? [];
        if (pool.Any(static reward => reward.IsNewCharacter))
            return [.. account.Config.CharacterConfig.Chars.Where(character => !CharacterRules.Has(account, character.Id)).Select(static character => new Reward { Category = RewardCategory.Character, Type = character.Id, Amount = 1 })];

        return [pool.FirstOrDefault(static reward => reward.IsHardCurrency) ?? last.Reward];
    }

    /// <param name="watched">The number of ads watched on the active road, including the present one.</param>
    public static void SetWatched(PlayerAccount account, int watched, long now)
    {
        (account.Ads.Data.AmountOfWatchedAds, account.Ads.Data.LastTimeWatchedAd) = (watched, (ulong)now);
        account.Ads.Touch();
    }

    /// <param name="amounts">The amounts by league, which replace the reward's own; may be empty.</param>
    public static Reward OfLeague(PlayerAccount account, Reward reward, IReadOnlyList<int> amounts)
    {
        var result = reward.Clone();
        if (amounts.Count > 0)
            result.Amount = (uint)Math.Max(0, amounts[Math.Clamp((int)account.Player.Data.League - 1, 0, amounts.Count - 1)]);

        return result;
    }
}
