using Protos;

namespace Game.Account.Seasons;

/// <summary>When ranked seasons begin and end, and what players keep of their trophies. Seasons count from 1; times are Unix seconds.</summary>
public sealed class MetagameSeasonConfig
{
    private ConfigSeason _config = new();

    /// <summary>Without a length there are no seasons.</summary>
    public long SeasonDurationInSeconds => _config.SeasonDurationSeconds;

    /// <summary>Characters with more trophies fall back to this number when a season ends.</summary>
    public int TrophyResetThreshold => (int)_config.TrophyResetThreshold;

    public void UpdateConfig(ConfigSeason? config) => _config = config ?? new ConfigSeason();

    /// <summary>The season that runs at a moment; 0 for none.</summary>
    public int GetSeasonAt(long time) =>
        SeasonDurationInSeconds > 0 && time >= (long)_config.FirstSeasonTimestamp ? (int)((time - (long)_config.FirstSeasonTimestamp) / SeasonDurationInSeconds) + 1 : 0;

    public long GetEnd(int season) => (long)_config.FirstSeasonTimestamp + season * SeasonDurationInSeconds;
}
