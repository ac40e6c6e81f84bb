using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Fetches the saga map, and what the player has reached there.</summary>
[Listens]
public sealed partial class MetagameSagaMapClient : IDisposable
{
    public MetagameSagaMapClient() => Pushes.Subscribe(ISagaMaps.MissionIncrease, change => Cache.OnMissionIncreases(change));

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial ISagaMaps SagaMaps { get; }
    [Dependency] private static partial SagaMapReports Reports { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }

    private MetagameSagaMapCache Cache => Caches.SagaMapCache;

    /// <returns>False when there is none for the player.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<bool> GetSagaMap()
    {
        var answer = await SagaMaps.GetSagaMap();
        Cache.UpdateCache(answer.SagaMap);
        if (answer is { SagaMap: not null, NewOne: true } && PlayerPreferences.SagaMapRewards is { Length: > 0 } collected)
        {
            Reports.EndSession(collected);
            PlayerPreferences.SagaMapRewards = "";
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
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<SagaMapLoot> ClaimLevelReward(int level) => InFlight.Once(new LevelReward(level), async () =>
    {
        var (open, missions) = (GetUnlocked(Cache.Map), Cache.Map?.GetMissions(level).Where(static mission => mission.CanBeClaimed).ToArray() ?? []);
        var answer = await SagaMaps.ClaimLevelReward(new SagaMapClaimLevelRewardArgs { SagaMapId = Cache.Map?.Id ?? "", Level = level });

        // Whoever hears of the map knows at once what is new there.
        Cache.LastLevelsUnlocked = [.. GetUnlocked(answer.SagaMap).Except(open)];
        Cache.UpdateCache(answer.SagaMap);
        Remember();
        Reports.Claim(answer.RewardsWithSourceList.RewardsWithSource, level, missions);
        return Earn(answer.RewardsWithSourceList.RewardsWithSource);
    });

    /// <summary>Fetches the reward at the end of the path.</summary>
    /// <inheritdoc cref="ClaimLevelReward"/>
    public Task<SagaMapLoot> ClaimTopReward() => InFlight.Once(new TopReward(), async () =>
    {
        var id = Cache.Map?.Id ?? "";
        var answer = await SagaMaps.ClaimTopReward(new SagaMapClaimTopRewardArgs { SagaMapId = id });
        SagaMapRules.ClaimTop(Caches.Account, id);
        Remember();
        Reports.Claim(answer.RewardsWithSourceList.RewardsWithSource, Cache.Map?.SelectedLevel ?? 0, missions: null);
        return Earn(answer.RewardsWithSourceList.RewardsWithSource);
    });

    /// <summary>Fetches what the player has left on the last map.</summary>
    /// <inheritdoc cref="ClaimLevelReward"/>
    public Task<CollectedRewards> ClaimExpiredSagaMapRewards() => InFlight.Once(new LeftRewards(), async () =>
    {
        var answer = await SagaMaps.ClaimExpiredSagaMapRewards(new SagaMapClaimExpiredRewardsArgs { SagaMapId = Cache.Map?.Id ?? "" });
        Cache.Map?.HasUnclaimedRewardsFromPreviousSagaMap = false;
        Caches.Account.Get<SagaMap>().Touch();
        if (answer.Rewards.Rewards.Count > 0)
            Reports.FetchLeft(answer.Rewards.Rewards.Merge().DescribeForAnalytics());

        return Rewards.AddRewardsToCaches(Caches, answer.Rewards.Rewards);
    });

    public void Dispose() => Pushes.Unsubscribe(ISagaMaps.MissionIncrease);

    private SagaMapLoot Earn(IReadOnlyList<SagaMapRewardWithSource> rewards)
    {
        var collected = Rewards.AddRewardsToCaches(Caches, [.. rewards.Select(static reward => reward.Reward)]);
        return new SagaMapLoot(collected.Rewards, collected.News, [.. rewards.Select(static reward => reward.Source)]);
    }

    private static int[] GetUnlocked(SagaMap? map) => [.. (map?.Levels ?? []).Where(static level => level.Unlocked).Select(static level => level.Level)];

    /// <summary>What the player has collected is reported when the next map begins.</summary>
    private void Remember() => PlayerPreferences.SagaMapRewards = (Cache.Map?.GetRewardsCollected()).DescribeForAnalytics();

    private sealed record LevelReward(int Level);

    private sealed record TopReward;

    private sealed record LeftRewards;
}
