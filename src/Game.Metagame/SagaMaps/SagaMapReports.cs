using System.Globalization;
using System.Text.Json.Serialization;
using Game.Account.SagaMaps;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>Reports how players get on with the saga map.</summary>
internal sealed partial class SagaMapReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <param name="map">As it was before.</param>
    /// <param name="isCompleted">The mission is done; else it has only got on.</param>
    public void MissionIncreased(SagaMap map, SagaMapMission mission, bool isCompleted)
    {
        var player = Caches.PlayerCache;
        var stats = new Stats(FindSeason(), player.Gold, player.Gems, player.League, player.Trophies, Write(map.LevelsSorted.Select(level => string.Join(',', map.GetMissions(level.Level).Select(static one => one.MissionKey)))));
        var difficulty = mission.Difficulty switch { 0 => "easy", 1 => "medium", _ => "hard" };
        var character = map.GetLevel(map.CurrentLevel)?.CharId ?? "";
        if (isCompleted)
        {
            var now = DateTimeOffset.FromUnixTimeSeconds(Caches.Clock.Now()).ToString("G", CultureInfo.InvariantCulture);
            Analytics.Send(new MilestoneCompleted(stats, difficulty, mission.MissionKey, map.CurrentLevel, character, now, mission.Type, mission.TargetScore));
            return;
        }

        var reached = map.Missions.Where(static one => one.Score >= one.TargetScore).OrderBy(static one => one.Level).ThenBy(static one => one.Difficulty).Select(static one => one.MissionKey).ToArray();
        Analytics.Send(new MilestoneStarted(stats, difficulty, reached.Length > 0 ? Write(reached) : "0", map.CurrentLevel, character));
    }

    /// <summary>A new map has taken the place of one on which the player has collected something.</summary>
    /// <param name="rewards">As "soft:120|locked:1".</param>
    public void EndSession(string rewards) => Analytics.Send(new RewardsCollected(FindSeason(), Caches.PlayerCache.PublicId, FindCharacter(), rewards));

    /// <summary>The player has fetched what he had left on the last map.</summary>
    /// <inheritdoc cref="EndSession"/>
    public void FetchLeft(string rewards) => Analytics.Send(new RewardsUnclaimed(FindSeason(), Caches.PlayerCache.PublicId, FindCharacter(), rewards));

    private static string Write(IEnumerable<string> keys) => $"[{string.Join(',', keys)}]";

    private string FindCharacter() => Caches.SagaMapCache.Map is { } map ? map.GetLevel(map.SelectedLevel)?.CharId ?? "" : "";

    /// <summary>Names the configuration that the map came from.</summary>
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
