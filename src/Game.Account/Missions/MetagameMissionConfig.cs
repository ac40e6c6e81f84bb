using Protos;

namespace Game.Account.Missions;

/// <summary>How much missions ask for, what they bring, and what it costs to get others.</summary>
public sealed class MetagameMissionConfig
{
    private ConfigMissions _config = new();

    /// <summary>Also that from which chests can wait for each other.</summary>
    public long ActivationDate => (long)_config.ActivationDate;

    public int FreeMissionReplacesAmount => _config.FreeReplaces;
    public int VipMissionRewardAmount => (int)(_config.PremiumRewards.FirstOrDefault()?.Amount ?? 0);

    /// <summary>What players can be asked to do.</summary>
    public IReadOnlyList<ConfigMission> Missions => _config.Missions;

    public void UpdateConfig(ConfigMissions? config) => _config = config ?? new ConfigMissions();

    public Reward GetMissionReward(bool isSubscriberOnlyMission, int missionDifficulty) =>
        (isSubscriberOnlyMission ? _config.PremiumRewards.FirstOrDefault() : _config.DifficultyRewards.ElementAtOrDefault(missionDifficulty)) ?? new Reward();

    /// <returns>-1 for a mission that is not configured, which counts as complete.</returns>
    public int GetScoreToComplete(string type, int difficulty) =>
        _config.Missions.FirstOrDefault(mission => mission.Type == type) is { } found && difficulty >= 0 && difficulty < found.TargetScores.Count ? found.TargetScores[difficulty] : -1;

    /// <param name="replacesCount">How many missions the player has replaced already.</param>
    public int GetGemsCostToReplace(int replacesCount)
    {
        if (replacesCount < _config.FreeReplaces)
            return 0;

        var growth = (int)Math.Min(int.MaxValue, Math.Pow(_config.ReplaceMultiplierPrice, replacesCount - _config.FreeReplaces));
        return (int)Math.Min(int.MaxValue, (long)_config.ReplaceStartPrice * growth);
    }
}
