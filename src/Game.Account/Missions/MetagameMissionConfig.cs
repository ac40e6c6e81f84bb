using Protos;

namespace Game.Account.Missions;

/// <summary>The targets and rewards of missions, and the price of replacing them.</summary>
public sealed class MetagameMissionConfig
{
    private ConfigMissions _config = new();

    /// <summary>Unix time from which missions exist. From then on, chests can also be queued.</summary>
    public long ActivationDate => (long)_config.ActivationDate;

    public int FreeMissionReplacesAmount => _config.FreeReplaces;
    public int VipMissionRewardAmount => (int)(_config.PremiumRewards.FirstOrDefault()?.Amount ?? 0);

    /// <summary>The types of missions.</summary>
    public IReadOnlyList<ConfigMission> Missions => _config.Missions;

    public void UpdateConfig(ConfigMissions? config) => _config = config ?? new ConfigMissions();

    public Reward GetMissionReward(bool isSubscriberOnlyMission, int missionDifficulty) =>
        (isSubscriberOnlyMission ? _config.PremiumRewards.FirstOrDefault() : _config.DifficultyRewards.ElementAtOrDefault(missionDifficulty)) ?? new Reward();

    /// <returns>The target; -1 for an unknown mission, which counts as done.</returns>
    public int GetScoreToComplete(string type, int difficulty) =>
        _config.Missions.FirstOrDefault(mission => mission.Type == type) is { } found && difficulty >= 0 && difficulty < found.TargetScores.Count ? found.TargetScores[difficulty] : -1;

    /// <param name="replacesCount">The number of missions that the player has already replaced today.</param>
    public int GetGemsCostToReplace(int replacesCount)
    {
        if (replacesCount < _config.FreeReplaces)
            return 0;

        var growth = (int)Math.Min(int.MaxValue, Math.Pow(_config.ReplaceMultiplierPrice, replacesCount - _config.FreeReplaces));
        return (int)Math.Min(int.MaxValue, (long)_config.ReplaceStartPrice * growth);
    }
}
