using Protos;

namespace Game.Account.SagaMaps;

/// <summary>The state of a level.</summary>
public enum SagaMapLevelStateEnum
{
    Completed,
    Unlocked,
    Locked,
}

/// <summary>Reads a saga map: a path of levels with missions, whose stars unlock further levels.</summary>
/// <remarks>Matches count for one selected level, or with <see cref="AllLevels"/> for all unlocked ones.</remarks>
public static class SagaMapExtensions
{
    public const int AllLevels = -1;

    extension(SagaMapMission mission)
    {
        public bool IsDone => mission.Score >= mission.TargetScore;

        /// <summary>True if the mission is done but its reward is not claimed.</summary>
        public bool CanBeClaimed => mission is { IsDone: true, Claimed: false };
    }

    extension(SagaMap map)
    {
        public bool IsModeSelectOneLevel => map.SelectedLevel > 0;

        /// <summary>The stars of all missions together.</summary>
        public int TotalStars => map.Missions.Sum(static mission => mission.Stars);

        /// <summary>The level to show as the player's position; 0 if none is unlocked.</summary>
        public int CurrentLevel => map.SelectedLevel == AllLevels ? map.Levels.LastOrDefault(static level => level.Unlocked)?.Level ?? 0 : map.SelectedLevel;

        public IReadOnlyList<SagaMapLevel> LevelsSorted => [.. map.Levels.OrderBy(static level => level.Level)];

        public bool HasSomethingToClaim => map.ReadyToClaimTopReward || map.Missions.Any(static mission => mission.CanBeClaimed);

        public SagaMapLevel? GetLevel(int level) => map.Levels.FirstOrDefault(one => one.Level == level);

        public SagaMapLevelStateEnum GetState(int level) => map.GetLevel(level) switch
        {
            { Claimed: true } => SagaMapLevelStateEnum.Completed,
            { Unlocked: true } => SagaMapLevelStateEnum.Unlocked,
            _ => SagaMapLevelStateEnum.Locked,
        };

        /// <summary>The missions of a level, easiest first.</summary>
        public IReadOnlyList<SagaMapMission> GetMissions(int level) => [.. map.Missions.Where(mission => mission.Level == level).OrderBy(static mission => mission.Difficulty)];

        /// <summary>True if all missions of the level are claimed, but not the level's own reward.</summary>
        public bool IsReadyForLevelClaim(int level) => map.GetLevel(level) is not { Claimed: true } && map.GetMissions(level).All(static mission => mission.Claimed);

        public bool HasRewardsToClaim(int level) => map.GetMissions(level).Any(static mission => mission.CanBeClaimed) || (map.GetLevel(level) is { Unlocked: true } && map.IsReadyForLevelClaim(level));

        public bool IsSelected(int level) => map.SelectedLevel > 0 && map.SelectedLevel == level;

        public bool IsSelectable(int level) => map.IsModeSelectOneLevel && map.SelectedLevel != level && map.GetLevel(level) is { Unlocked: true };

        /// <summary>The factor by which missions progress faster with a character, usually 1.</summary>
        public int GetBonus(string charId) => map.CharacterBonusPoint.TryGetValue(charId, out var bonus) ? Math.Max(1, bonus) : 1;

        /// <summary>The rewards that the player has claimed on this map, added up.</summary>
        public IReadOnlyList<Reward> GetRewardsCollected()
        {
            var rewards = map.Missions.Where(static mission => mission.Claimed).Select(static mission => mission.Reward).Concat(map.Levels.Where(static level => level.Claimed).Select(static level => level.Reward));
            return (map.Completed ? rewards.Append(map.TopReward) : rewards).Merge();
        }
    }

    /// <summary>Adds up equal rewards. Drawn rewards are grouped by their original type.</summary>
    public static IReadOnlyList<Reward> Merge(this IEnumerable<Reward> rewards) =>
    [
        .. rewards.GroupBy(static reward => (reward.Category, Type: reward.TypeOrigin.Length > 0 ? reward.TypeOrigin : reward.Type))
            .Select(static same => new Reward(same.First()) { Type = same.Key.Type, Amount = (uint)Math.Min(uint.MaxValue, same.Sum(static reward => (long)reward.Amount)) }),
    ];
}
