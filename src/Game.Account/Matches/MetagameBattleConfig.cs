using Protos;

namespace Game.Account.Matches;

/// <summary>The waiting times of lobbies, and the gold for matches.</summary>
public sealed class MetagameBattleConfig
{
    private const int DefaultTimeoutSeconds = 40;

    private ConfigBattle _battle = new();
    private ConfigBattle _battleOfGroupOne = new();

    /// <param name="groupOne">The configuration for players in economy group one; null if it is the same.</param>
    public void UpdateConfig(ConfigBattle battle, ConfigBattle? groupOne = null) => (_battle, _battleOfGroupOne) = (battle, groupOne ?? battle);

    /// <summary>The gold for each second in a match.</summary>
    public float GetGoldTimeFactor(int league, bool isEconomyGroupOne) => RewardsOf(isEconomyGroupOne).GoldPerSecondByLeague.ElementAtOrDefault(league - 1);

    public float GetBaseGoldTimeFactor(bool isEconomyGroupOne) => GetGoldTimeFactor(1, isEconomyGroupOne);

    public int GetMaxGoldPerDayByLeague(int league, bool isEconomyGroupOne) => RewardsOf(isEconomyGroupOne).MaxGoldPerDayByLeague.ElementAtOrDefault(league - 1);

    /// <summary>The duration in seconds of a lobby whose first player has this number of trophies.</summary>
    public int GetMatchmakingTimeout(int roomInitialScore)
    {
        var (bound, seconds) = (int.MinValue, DefaultTimeoutSeconds);
        foreach (var (trophies, timeout) in _battle.MatchmakingTimeouts)
        {
            if (trophies < roomInitialScore && trophies >= bound)
                (bound, seconds) = (trophies, timeout);
        }

        return seconds;
    }

    private ConfigBattleRewards RewardsOf(bool isEconomyGroupOne) => (isEconomyGroupOne ? _battleOfGroupOne : _battle).ConfigRewards ?? new ConfigBattleRewards();
}
