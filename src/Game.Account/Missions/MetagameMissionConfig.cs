using Protos;

namespace Game.Account.Missions;

/// <summary>How many missions there are, and what they bring.</summary>
public sealed class MetagameMissionConfig
{
    private ConfigMissions _config = new();

    public void UpdateConfig(ConfigMissions? config) => _config = config ?? new ConfigMissions();
}
