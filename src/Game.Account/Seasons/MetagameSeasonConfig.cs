using Protos;

namespace Game.Account.Seasons;

/// <summary>How seasons begin and end.</summary>
public sealed class MetagameSeasonConfig
{
    private ConfigSeason _config = new();

    public void UpdateConfig(ConfigSeason? config) => _config = config ?? new ConfigSeason();
}
