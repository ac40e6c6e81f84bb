using Game.Account.SagaMaps;
using Protos;

namespace Game.Screens.SagaMaps;

/// <summary>A level as its stop on the map shows it.</summary>
/// <param name="Group">The kind of its missions, from which the land follows around it.</param>
/// <param name="IsNews">The last claim has unlocked it, and nobody has seen that yet.</param>
public sealed record SagaMapLevelViewModel(int Level, string CharId, string Group, SagaMapLevelStateEnum State, bool Selected, int StarsRequired, bool HasRewardsToClaim, bool IsNews)
{
    public static SagaMapLevelViewModel Of(SagaMap map, SagaMapLevel level, IReadOnlyList<int> news) =>
        new(level.Level, level.CharId, level.MissionsGroup, map.GetState(level.Level), map.IsSelected(level.Level), level.StarsRequired, map.HasRewardsToClaim(level.Level), news.Contains(level.Level));
}
