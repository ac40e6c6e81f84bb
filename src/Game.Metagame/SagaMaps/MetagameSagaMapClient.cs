using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Fetches the saga map, and what the player has reached there.</summary>
[Listens]
public sealed partial class MetagameSagaMapClient : IDisposable
{
    private const string RewardsCollected = "saga_map_rewards_collected";

    public MetagameSagaMapClient() => Pushes.Subscribe(ISagaMaps.MissionIncrease, change => Cache.OnMissionIncreases(change));

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial ISagaMaps SagaMaps { get; }
    [Dependency] private static partial SagaMapReports Reports { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private MetagameSagaMapCache Cache => Caches.SagaMapCache;

    /// <returns>False when there is none for the player.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<bool> GetSagaMap()
    {
        var answer = await SagaMaps.GetSagaMap();
        Cache.UpdateCache(answer.SagaMap);
        if (answer is { SagaMap: not null, NewOne: true } && PlayerPreferences.GetString(RewardsCollected, "") is { Length: > 0 } collected)
        {
            Reports.EndSession(collected);
            PlayerPreferences.SetString(RewardsCollected, "");
        }

        return answer.SagaMap != null;
    }

    /// <summary>Chooses the level for which matches count.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task SelectLevel(int level)
    {
        var id = Cache.Map?.Id ?? "";
        await SagaMaps.SelectLevel(new SagaMapSelectLevelArgs { SagaMapId = id, SelectedLevel = level });
        SagaMapRules.Select(Caches.Account, id, level);
    }

    /// <summary>Fetches everything that a level has ready. The map knows the new stars and levels by then.</summary>
    /// <returns>What the player gets; the account does not have it yet.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<IReadOnlyList<SagaMapRewardWithSource>> ClaimLevelReward(int level)
    {
        var open = GetUnlocked();
        var answer = await SagaMaps.ClaimLevelReward(new SagaMapClaimLevelRewardArgs { SagaMapId = Cache.Map?.Id ?? "", Level = level });
        Cache.UpdateCache(answer.SagaMap);
        Cache.LastLevelsUnlocked = [.. GetUnlocked().Except(open)];
        Remember();
        return answer.RewardsWithSourceList.RewardsWithSource;
    }

    /// <summary>Fetches the reward at the end of the path.</summary>
    /// <inheritdoc cref="ClaimLevelReward"/>
    public async Task<IReadOnlyList<SagaMapRewardWithSource>> ClaimTopReward()
    {
        var id = Cache.Map?.Id ?? "";
        var answer = await SagaMaps.ClaimTopReward(new SagaMapClaimTopRewardArgs { SagaMapId = id });
        SagaMapRules.ClaimTop(Caches.Account, id);
        Remember();
        return answer.RewardsWithSourceList.RewardsWithSource;
    }

    /// <summary>Fetches what the player has left on the last map.</summary>
    /// <inheritdoc cref="ClaimLevelReward"/>
    public async Task<IReadOnlyList<Reward>> ClaimExpiredSagaMapRewards()
    {
        var answer = await SagaMaps.ClaimExpiredSagaMapRewards(new SagaMapClaimExpiredRewardsArgs { SagaMapId = Cache.Map?.Id ?? "" });
        Cache.Map?.HasUnclaimedRewardsFromPreviousSagaMap = false;
        Caches.Account.Get<SagaMap>().Touch();
        if (answer.Rewards.Rewards.Count > 0)
            Reports.FetchLeft(Write(answer.Rewards.Rewards.Merge()));

        return answer.Rewards.Rewards;
    }

    public void Dispose() => Pushes.Unsubscribe(ISagaMaps.MissionIncrease);

    private static string Write(IEnumerable<Reward> rewards) => string.Join('|', rewards.Select(static reward => $"{reward.Type}:{reward.Amount}"));

    private int[] GetUnlocked() => [.. (Cache.Map?.Levels ?? []).Where(static level => level.Unlocked).Select(static level => level.Level)];

    /// <summary>What the player has collected is reported when the next map begins.</summary>
    private void Remember() => PlayerPreferences.SetString(RewardsCollected, Write(Cache.Map?.GetRewardsCollected() ?? []));
}
