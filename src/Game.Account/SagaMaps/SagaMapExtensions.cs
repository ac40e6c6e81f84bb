using Protos;

namespace Game.Account.SagaMaps;

/// <summary>How far a player is with a level.</summary>
public enum SagaMapLevelStateEnum
{
    Completed,
    Unlocked,
    Locked,
}

/// <summary>Reads a saga map: a path of levels, each with missions whose stars unlock the next ones.</summary>
/// <remarks>Players choose one level to play for, or with <see cref="AllLevels"/> play for all that are unlocked.</remarks>
public static class SagaMapExtensions
{
    public const int AllLevels = -1;

    extension(SagaMapMission mission)
    {
        public bool IsDone => mission.Score >= mission.TargetScore;

        /// <summary>The player has done it and not fetched its reward.</summary>
        public bool CanBeClaimed => mission is { IsDone: true, Claimed: false };
    }

    extension(SagaMap map)
    {
        public bool IsModeSelectOneLevel => map.SelectedLevel > 0;

        /// <summary>The stars that all missions bring.</summary>
        public int TotalStars => map.Missions.Sum(static mission => mission.Stars);

        /// <summary>The level that stands for where the player is; 0 when nothing is unlocked.</summary>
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

        /// <summary>From easy to hard.</summary>
        public IReadOnlyList<SagaMapMission> GetMissions(int level) => [.. map.Missions.Where(mission => mission.Level == level).OrderBy(static mission => mission.Difficulty)];

        /// <summary>All missions of the level are paid, and the level itself is not.</summary>
        public bool IsReadyForLevelClaim(int level) => map.GetLevel(level) is not { Claimed: true } && map.GetMissions(level).All(static mission => mission.Claimed);

        public bool HasRewardsToClaim(int level) => map.GetMissions(level).Any(static mission => mission.CanBeClaimed) || (map.GetLevel(level) is { Unlocked: true } && map.IsReadyForLevelClaim(level));

        public bool IsSelected(int level) => map.SelectedLevel > 0 && map.SelectedLevel == level;

        public bool IsSelectable(int level) => map.IsModeSelectOneLevel && map.SelectedLevel != level && map.GetLevel(level) is { Unlocked: true };

        /// <summary>By how many times missions get on faster with a character; 1 for most.</summary>
        public int GetBonus(string charId) => map.CharacterBonusPoint.TryGetValue(charId, out var bonus) ? Math.Max(1, bonus) : 1;

        /// <summary>What the player has fetched here, one reward for each thing.</summary>
        public IReadOnlyList<Reward> GetRewardsCollected()
        {
            var rewards = map.Missions.Where(static mission => mission.Claimed).Select(static mission => mission.Reward).Concat(map.Levels.Where(static level => level.Claimed).Select(static level => level.Reward));
            return (map.Completed ? rewards.Append(map.TopReward) : rewards).Merge();
        }
    }

    /// <summary>Adds up rewards of the same thing. What was drawn counts as what it was before.</summary>
    public static IReadOnlyList<Reward> Merge(this IEnumerable<Reward> rewards) =>
    [
        .. rewards.GroupBy(static reward => (reward.Category, Type: reward.TypeOrigin.Length > 0 ? reward.TypeOrigin : reward.Type))
            .Select(static same => new Reward(same.First()) { Type = same.Key.Type, Amount = (uint)Math.Min(uint.MaxValue, same.Sum(static reward => (long)reward.Amount)) }),
    ];
}
