using Game.Account.Routes;
using Game.Account.SagaMaps;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Requests the saga map and claims its rewards.</summary>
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

    /// <returns>False if there is no map for the player.</returns>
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

    /// <summary>Selects the level whose missions progress in matches.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task SelectLevel(int level)
    {
        var id = Cache.Map?.Id ?? "";
        await SagaMaps.SelectLevel(new SagaMapSelectLevelArgs { SagaMapId = id, SelectedLevel = level });
        SagaMapRules.Select(Caches.Account, id, level);
    }

    /// <summary>Claims all available rewards of a level. New stars and unlocked levels are on the map when the task completes.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<SagaMapLoot> ClaimLevelReward(int level) => InFlight.Once(new LevelReward(level), async () =>
    {
        var (open, missions) = (GetUnlocked(Cache.Map), Cache.Map?.GetMissions(level).Where(static mission => mission.CanBeClaimed).ToArray() ?? []);
        var answer = await SagaMaps.ClaimLevelReward(new SagaMapClaimLevelRewardArgs { SagaMapId = Cache.Map?.Id ?? "", Level = level });

        // Set this first, so that observers of the map see the new levels immediately.
        Cache.LastLevelsUnlocked = [.. GetUnlocked(answer.SagaMap).Except(open)];
        Cache.UpdateCache(answer.SagaMap);
        Remember();
        Reports.Claim(answer.RewardsWithSourceList.RewardsWithSource, level, missions);
        return Earn(answer.RewardsWithSourceList.RewardsWithSource);
    });

    /// <summary>Claims the reward at the end of the path.</summary>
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

    /// <summary>Claims the rewards that the player has not claimed on the previous map.</summary>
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

    /// <summary>Stores the collected rewards. They are reported when the next map begins.</summary>
    private void Remember() => PlayerPreferences.SagaMapRewards = (Cache.Map?.GetRewardsCollected()).DescribeForAnalytics();

    private sealed record LevelReward(int Level);

    private sealed record TopReward;

    private sealed record LeftRewards;
}
