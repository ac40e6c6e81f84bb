using Protos;

namespace Game.Account.Leagues;

/// <summary>The trophies at which each league begins, and its multipliers. Leagues count from 0.</summary>
public sealed class MetagameLeagueConfig
{
    private static readonly ConfigLeague None = new();

    private IReadOnlyList<ConfigLeague> _leagues = [];
    private ConfigLeagueMultiplier _multipliers = new();

    public void UpdateConfig(IReadOnlyList<ConfigLeague> configLeagues, ConfigLeagueMultiplier? leagueMultiplier = null) =>
        (_leagues, _multipliers) = (configLeagues, leagueMultiplier ?? new ConfigLeagueMultiplier());

    /// <summary>The configuration of a league; an empty one if the league does not exist.</summary>
    public ConfigLeague GetConfigForId(int leagueId) => _leagues.ElementAtOrDefault(leagueId) ?? None;

    /// <summary>The highest league that a number of trophies reaches.</summary>
    public int GetLeagueForScore(int score)
    {
        for (var league = _leagues.Count - 1; league > 0; league--)
        {
            if (_leagues[league].TrophiesMin <= score)
                return league;
        }

        return 0;
    }

    public IReadOnlyList<ConfigLeague> GetLeagues() => _leagues;

    /// <summary>The number of the highest league.</summary>
    public int GetTotalLeagueCount() => _leagues.Count - 1;

    public float GetLeagueMultiplier(int league) => _multipliers.LeagueMultipliers.TryGetValue(league, out var multiplier) ? multiplier : 1;
}
