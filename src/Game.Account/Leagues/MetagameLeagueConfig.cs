using Protos;

namespace Game.Account.Leagues;

/// <summary>The trophies at which each league begins, and what it multiplies.</summary>
public sealed class MetagameLeagueConfig
{
    private IReadOnlyList<ConfigLeague> _config = [];

    public void UpdateConfig(IReadOnlyList<ConfigLeague> config) => _config = config;
}
