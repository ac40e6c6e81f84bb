using Game.Account.Missions;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Account.SagaMaps;

/// <summary>Counts progress on the saga map and claims its rewards. Runs on the server, which sends the results to the client.</summary>
public static class SagaMapRules
{
    public const string SourceOfMission = "mission";
    public const string SourceOfLevel = "level";
    public const string SourceOfMap = "top";

    /// <summary>The player's map; null without one.</summary>
    public static SagaMap? Find(PlayerAccount account) => account.Get<SagaMap>().Data is { Id.Length: > 0 } map ? map : null;

    /// <summary>True if there is no map or its time is over.</summary>
    public static bool IsExpired(PlayerAccount account, long now) => Find(account) is not { } map || now > map.Expiration.Seconds;

    /// <summary>Counts a match for the missions of the selected level, or of all unlocked ones. The map may have expired during the match.</summary>
    /// <returns>The changed scores by level.</returns>
    public static IReadOnlyList<SagaMapChange> FinishMatch(PlayerAccount account, PlayerExitArgs match, long now)
    {
        if (IsExpired(account, now - PromotionRules.SecondsOfMatch))
            return [];

        var map = Find(account)!;
        var changes = new List<SagaMapChange>();
        foreach (var level in map.LevelsSorted.Where(level => level.Unlocked && (!map.IsModeSelectOneLevel || map.IsSelected(level.Level))))
        {
            var change = new SagaMapChange { Id = map.Id, Level = level.Level };
            foreach (var mission in map.GetMissions(level.Level).Where(static mission => !mission.IsDone))
            {
                var score = GetScore(mission, match, map.GetBonus(match.Char));
                if (score != mission.Score)
                    change.Changes.Add(new SagaMapMissionChange { MissionId = mission.MissionId, Score = mission.Score = score });
            }

            if (change.Changes.Count > 0)
                changes.Add(change);
        }

        if (changes.Count > 0)
            account.Get<SagaMap>().Touch();

        return changes;
    }

    /// <exception cref="RequestException">The level cannot be selected.</exception>
    public static void Select(PlayerAccount account, string mapId, int level)
    {
        var map = Get(account, mapId);
        if (map.IsSelected(level))
            return;

        if (!map.IsSelectable(level))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"The player cannot choose level {level}.");

        map.SelectedLevel = level;
        account.Get<SagaMap>().Touch();
    }

    /// <summary>Marks all available rewards of a level as claimed. The stars may
    /// unlock other levels, and the last mission completes this one.</summary>
    /// <returns>The rewards. The caller gives them.</returns>
    /// <exception cref="RequestException">No reward is available.</exception>
    public static IReadOnlyList<SagaMapRewardWithSource> Claim(PlayerAccount account, string mapId, int level)
    {
        var map = Get(account, mapId);
        var rewards = Take(map, level);
        if (rewards.Count == 0)
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"Nothing waits on level {level}.");

        foreach (var other in map.Levels)
            other.Unlocked |= other.StarsRequired <= map.Stars;

        // Select the next level automatically, so that matches keep counting.
        if (map.GetLevel(map.SelectedLevel) is { Claimed: true } && map.LevelsSorted.FirstOrDefault(static one => one is { Unlocked: true, Claimed: false }) is { } next)
            map.SelectedLevel = next.Level;

        map.ReadyToClaimTopReward = !map.Completed && map.Levels.All(static one => one.Claimed);
        account.Get<SagaMap>().Touch();
        return rewards;
    }

    /// <summary>Marks the map's final reward as claimed.</summary>
    /// <inheritdoc cref="Claim"/>
    public static SagaMapRewardWithSource ClaimTop(PlayerAccount account, string mapId)
    {
        var map = Get(account, mapId);
        if (!map.ReadyToClaimTopReward)
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The map is not done.");

        (map.Completed, map.ReadyToClaimTopReward) = (true, false);
        account.Get<SagaMap>().Touch();
        return new SagaMapRewardWithSource { Reward = map.TopReward, Source = SourceOfMap };
    }

    /// <summary>Takes all unclaimed rewards of a map.</summary>
    public static IReadOnlyList<Reward> TakeAll(SagaMap map)
    {
        var rewards = map.LevelsSorted.Where(static level => level.Unlocked).SelectMany(level => Take(map, level.Level)).Select(static reward => reward.Reward).ToList();
        if (!map.Completed && map.Levels.All(static level => level.Claimed))
            rewards.Add(map.TopReward);

        return rewards;
    }

    /// <exception cref="RequestException">The player's map has another id.</exception>
    public static SagaMap Get(PlayerAccount account, string mapId) =>
        Find(account) is { } map && map.Id == mapId ? map : throw new RequestException(QuenzaCodes.NotFound, "The player has another map.");

    private static int GetScore(SagaMapMission mission, PlayerExitArgs match, int bonus)
    {
        if (MissionScoring.IsRowOver(mission.Type, match))
            return 0;

        if (MissionScoring.GetScore(mission.Type, mission.Arguments, match) is not { } score)
            return mission.Score;

        var total = MissionScoring.IsOfOneMatch(mission.Type) ? Math.Max(mission.Score, (long)score * bonus) : mission.Score + (long)score * bonus;
        return (int)Math.Min(mission.TargetScore, total);
    }

    private static List<SagaMapRewardWithSource> Take(SagaMap map, int number)
    {
        var rewards = new List<SagaMapRewardWithSource>();
        if (map.GetLevel(number) is not { Unlocked: true } level)
            return rewards;

        foreach (var mission in map.GetMissions(number).Where(static mission => mission.CanBeClaimed))
        {
            mission.Claimed = true;
            map.Stars += mission.Stars;
            rewards.Add(new SagaMapRewardWithSource { Reward = mission.Reward, Source = SourceOfMission });
        }

        if (map.IsReadyForLevelClaim(number))
        {
            level.Claimed = true;
            rewards.Add(new SagaMapRewardWithSource { Reward = level.Reward, Source = SourceOfLevel });
        }

        return rewards;
    }
}
