using Protos;

namespace Game.Account.Seasons;

/// <summary>The times of ranked seasons, and the trophies that players keep. Seasons count from 1; times are in Unix seconds.</summary>
public sealed class MetagameSeasonConfig
{
    private ConfigSeason _config = new();

    /// <summary>The length of a season; 0 if there are no seasons.</summary>
    public long SeasonDurationInSeconds => _config.SeasonDurationSeconds;

    /// <summary>At the end of a season, characters with more trophies are reduced to this number.</summary>
    public int TrophyResetThreshold => (int)_config.TrophyResetThreshold;

    public void UpdateConfig(ConfigSeason? config) => _config = config ?? new ConfigSeason();

    /// <summary>The season at a time; 0 if there is none.</summary>
    public int GetSeasonAt(long time) =>
        SeasonDurationInSeconds > 0 && time >= (long)_config.FirstSeasonTimestamp ? (int)((time - (long)_config.FirstSeasonTimestamp) / SeasonDurationInSeconds) + 1 : 0;

    public long GetEnd(int season) => (long)_config.FirstSeasonTimestamp + season * SeasonDurationInSeconds;
}
