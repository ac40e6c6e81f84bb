using Protos;

namespace Game.Account.Matches;

/// <summary>How long lobbies wait, and how much gold a battle brings.</summary>
public sealed class MetagameBattleConfig
{
    private const int DefaultTimeout = 40;

    private ConfigBattle _battle = new();
    private ConfigBattle _battleOfGroupOne = new();

    /// <param name="groupOne">For players of economy group one, where it differs.</param>
    public void UpdateConfig(ConfigBattle battle, ConfigBattle? groupOne = null) => (_battle, _battleOfGroupOne) = (battle, groupOne ?? battle);

    /// <summary>Gold for each second in a match.</summary>
    public float GetGoldTimeFactor(int league, bool isEconomyGroupOne) => RewardsOf(isEconomyGroupOne).GoldPerSecondByLeague.ElementAtOrDefault(league - 1);

    public float GetBaseGoldTimeFactor(bool isEconomyGroupOne) => GetGoldTimeFactor(1, isEconomyGroupOne);

    public int GetMaxGoldPerDayByLeague(int league, bool isEconomyGroupOne) => RewardsOf(isEconomyGroupOne).MaxGoldPerDayByLeague.ElementAtOrDefault(league - 1);

    /// <summary>How many seconds a lobby lasts that a player with some trophies opens.</summary>
    public int GetMatchmakingTimeout(int roomInitialScore)
    {
        var (bound, seconds) = (int.MinValue, DefaultTimeout);
        foreach (var (trophies, timeout) in _battle.MatchmakingTimeouts)
        {
            if (trophies < roomInitialScore && trophies >= bound)
                (bound, seconds) = (trophies, timeout);
        }

        return seconds;
    }

    private ConfigBattleRewards RewardsOf(bool isEconomyGroupOne) => (isEconomyGroupOne ? _battleOfGroupOne : _battle).ConfigRewards ?? new ConfigBattleRewards();
}
