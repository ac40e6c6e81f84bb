using Protos;

namespace Game.Account.TrophyRoad;

/// <summary>The steps of the trophy road and of the characters' mastery roads.</summary>
public sealed class MetagameTrophyRoadConfig
{
    private ConfigTrophyRoad _config = new();

    public void UpdateConfig(ConfigTrophyRoad? config) => _config = config ?? new ConfigTrophyRoad();
}
