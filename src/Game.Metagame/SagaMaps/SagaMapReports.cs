using System.Globalization;
using System.Text.Json.Serialization;
using Game.Account.Rewards;
using Game.Account.SagaMaps;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Analytics events of the saga map.</summary>
public sealed partial class SagaMapReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>Reports that the player has opened the map.</summary>
    public void Enter()
    {
        if (Caches.SagaMapCache.Map is { } map)
            Analytics.Send(new Entered(Describe(map), map.CurrentLevel, FindCurrentCharacter(map), FindReached(map), Write(map.CreatedAt.Seconds)));
    }

    /// <summary>Reports that the player has selected another level than at the last visit.</summary>
    public void StartNode()
    {
        if (Caches.SagaMapCache.Map is not { } map)
            return;

        var missions = map.GetMissions(map.CurrentLevel);
        Analytics.Send(new NodeStarted(
            Describe(map), map.CurrentLevel, FindCurrentCharacter(map), missions.Count(static one => one.IsDone),
            FindProgress(missions, static difficulty => difficulty == 0), FindProgress(missions, static difficulty => difficulty == 1), FindProgress(missions, static difficulty => difficulty is not (0 or 1))));
    }

    /// <summary>Reports claimed rewards, each with an event of its own.</summary>
    /// <param name="node">The level of the rewards.</param>
    /// <param name="missions">The claimed missions; null for the reward at the end of the path.</param>
    internal void Claim(IEnumerable<SagaMapRewardWithSource> rewards, int node, IReadOnlyList<SagaMapMission>? missions)
    {
        if (Caches.SagaMapCache.Map is not { } map)
            return;

        var milestones = missions == null ? null : missions.Count > 0 ? Write(missions.Select(static mission => mission.MissionKey)) : "0";
        foreach (var reward in rewards)
            Analytics.Send(new ClaimedReward(Describe(map), node, FindCurrentCharacter(map), Describe(reward.Reward), reward.Source, Write(Caches.Clock.Now()), milestones));
    }

    /// <param name="map">The map before the progress.</param>
    /// <param name="isCompleted">True if the mission is completed; false if it has only progressed.</param>
    internal void MissionIncreased(SagaMap map, SagaMapMission mission, bool isCompleted)
    {
        var (stats, character) = (Describe(map), FindCurrentCharacter(map));
        var difficulty = mission.Difficulty switch { 0 => "easy", 1 => "medium", _ => "hard" };
        if (isCompleted)
            Analytics.Send(new MilestoneCompleted(stats, difficulty, mission.MissionKey, map.CurrentLevel, character, Write(Caches.Clock.Now()), mission.Type, mission.TargetScore));
        else
            Analytics.Send(new MilestoneStarted(stats, difficulty, FindReached(map), map.CurrentLevel, character));
    }

    /// <summary>Reports the rewards collected on the previous map, after a new one has begun.</summary>
    /// <param name="rewards">Written as "soft:120|locked:1".</param>
    internal void EndSession(string rewards) => Analytics.Send(new RewardsCollected(FindSeason(), Caches.PlayerCache.PublicId, FindCharacter(), rewards));

    /// <summary>Reports that the player has claimed the remaining rewards of the previous map.</summary>
    /// <inheritdoc cref="EndSession"/>
    internal void FetchLeft(string rewards) => Analytics.Send(new RewardsUnclaimed(FindSeason(), Caches.PlayerCache.PublicId, FindCharacter(), rewards));

    /// <summary>Describes a reward. Gold and gems have keys of their own; other rewards use the name of their category as key.</summary>
    private static Dictionary<string, string> Describe(Reward reward) => reward switch
    {
        { IsSoftCurrency: true } => new() { ["softReward"] = $"{reward.Amount}" },
        { IsHardCurrency: true } => new() { ["hardReward"] = $"{reward.Amount}" },
        _ => new() { [$"{reward.Category}".ToLowerInvariant()] = $"[{(reward.TypeOrigin.Length > 0 ? reward.TypeOrigin : reward.Type).ToLowerInvariant()}:{reward.Amount}]" },
    };

    private Stats Describe(SagaMap map)
    {
        var player = Caches.PlayerCache;
        return new Stats(FindSeason(), player.Gold, player.Gems, player.League, player.Trophies, Write(map.LevelsSorted.Select(level => string.Join(',', map.GetMissions(level.Level).Select(static one => one.MissionKey)))));
    }

    private static string FindCurrentCharacter(SagaMap map) => map.GetLevel(map.CurrentLevel)?.CharId ?? "";

    private static string FindReached(SagaMap map)
    {
        var reached = map.Missions.Where(static one => one.IsDone).OrderBy(static one => one.Level).ThenBy(static one => one.Difficulty).Select(static one => one.MissionKey).ToArray();
        return reached.Length > 0 ? Write(reached) : "0";
    }

    /// <summary>The progress of the last mission with this difficulty in percent; null if there is no such mission.</summary>
    private static string? FindProgress(IEnumerable<SagaMapMission> missions, Func<int, bool> isMeant) =>
        missions.LastOrDefault(mission => isMeant(mission.Difficulty)) is { } mission
            ? $"{(mission.TargetScore == 0 ? 0 : MathF.Round(Math.Clamp(mission.Score / (float)mission.TargetScore, 0, 1) * 100))}%"
            : null;

    private static string Write(long time) => DateTimeOffset.FromUnixTimeSeconds(time).ToString("G", CultureInfo.InvariantCulture);

    private static string Write(IEnumerable<string> keys) => $"[{string.Join(',', keys)}]";

    private string FindCharacter() => Caches.SagaMapCache.Map is { } map ? map.GetLevel(map.SelectedLevel)?.CharId ?? "" : "";

    /// <summary>The name of the configuration from which the map was created.</summary>
    private string FindSeason()
    {
        var tests = Caches.RemoteAbTestCache;
        var group = tests.GetAbTestGroupByKey("saga_map_config_group") is { Length: > 0 } chosen ? chosen : "default";
        if (tests.IsAbTestFeatureOn("saga_map_from_liveops_platform"))
            return $"C{group}";

        var season = tests.Read<Season>("saga_map");
        return string.Create(CultureInfo.InvariantCulture, $"S{season?.StartsAt:ddMMyyyy}E{season?.EndsAt:ddMMyyyy}C{group}");
    }

    private sealed record Season([property: JsonPropertyName("starts_at")] DateTime? StartsAt = null, [property: JsonPropertyName("ends_at")] DateTime? EndsAt = null);

    [AnalyticsParameters]
    private sealed record Stats([property: AnalyticsKey("sagaMapSeasonID")] string Season, int SoftBalance, int HardBalance, int League, int PlayerTrophies, string AllMilestones);

    [AnalyticsEvent("SagaMapEntered")]
    private sealed record Entered(Stats Player, int CurrentNode, string CurrentCharacter, string MilestonesReached, string StartDate);

    [AnalyticsEvent("SagaMapNodeStart")]
    private sealed record NodeStarted(Stats Player, int CurrentNode, string CurrentCharacter, int MilestonesCompleted, string? EasyProgression, string? MediumProgression, string? HardProgression);

    [AnalyticsEvent("SagaMapClaimedReward")]
    private sealed record ClaimedReward(
        Stats Player, int PrizeNode, string CurrentCharacter, [property: AnalyticsKey("")] Dictionary<string, string> Reward, string RewardSource, string ClaimedTime, string? PrizeMilestones);

    [AnalyticsEvent("SagaMapMilestoneStart")]
    private sealed record MilestoneStarted(Stats Player, string MissionDifficulty, string MilestonesReached, int CurrentNode, string CurrentCharacter);

    [AnalyticsEvent("SagaMapMilestoneCompleted")]
    private sealed record MilestoneCompleted(
        Stats Player, string MissionDifficulty, string ReachedMilestone, int CurrentNode, string CurrentCharacter, string CompletionTime, string MissionType, int MissionTargetScore);

    [AnalyticsEvent("SagaMapEndSessionRewardsCollected")]
    private sealed record RewardsCollected([property: AnalyticsKey("sagaMapSeasonID")] string Season, [property: AnalyticsKey("playerID")] string PlayerId, string CurrentCharacter, [property: AnalyticsKey("rewardsCollected")] string Rewards);

    [AnalyticsEvent("SagaMapEndSessionRewardsUnclaimed")]
    private sealed record RewardsUnclaimed([property: AnalyticsKey("sagaMapSeasonID")] string Season, [property: AnalyticsKey("playerID")] string PlayerId, string CurrentCharacter, [property: AnalyticsKey("rewardsUnclaimed")] string Rewards);
}
