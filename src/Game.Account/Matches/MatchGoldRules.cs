using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Subscriptions;

namespace Game.Account.Matches;

/// <summary>Computes the gold for matches.</summary>
public static class MatchGoldRules
{
    /// <summary>The gold for each second that the player survives.</summary>
    public static float GetTimeFactor(PlayerAccount account) => account.Config.BattleConfig.GetGoldTimeFactor((int)account.Player.Data.League, account.IsEconomyGroupOne);

    /// <summary>The maximum of gold from matches per day, without bonuses.</summary>
    public static int GetMaxPerDay(PlayerAccount account) => account.Config.BattleConfig.GetMaxGoldPerDayByLeague((int)account.Player.Data.League, account.IsEconomyGroupOne);

    /// <summary>The total gold for a match, with the bonuses of the player and of the played character.</summary>
    /// <remarks>Call this before the match's trophies are added, since the bonus depends on the character's title.</remarks>
    public static int GetTotal(PlayerAccount account, string charId, int gold, long now)
    {
        var trophies = CharacterRules.Find(account, charId)?.Trophies ?? 0;
        return gold + account.Config.PrestigeConfig.GetGoldBattleBonusForScore((int)trophies, gold) + SubscriptionRules.GetBonusGold(account, gold, now);
    }
}
