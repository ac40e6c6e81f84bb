using Game.Account.SagaMaps;
using Protos;

namespace Game.Screens.SagaMaps;

/// <summary>A level as the map shows it.</summary>
/// <param name="Group">The name of its mission group, which decides on the island.</param>
/// <param name="IsNews">Whether the level was unlocked by the last claimed reward, and its animation has not played yet.</param>
public sealed record SagaMapLevelViewModel(int Level, string CharId, string Group, SagaMapLevelStateEnum State, bool Selected, int StarsRequired, bool HasRewardsToClaim, bool IsNews)
{
    public static SagaMapLevelViewModel Of(SagaMap map, SagaMapLevel level, IReadOnlyList<int> news) =>
        new(level.Level, level.CharId, level.MissionsGroup, map.GetState(level.Level), map.IsSelected(level.Level), level.StarsRequired, map.HasRewardsToClaim(level.Level), news.Contains(level.Level));
}
