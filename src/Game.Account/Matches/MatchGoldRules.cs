using Game.Account.AbTests;
using Game.Account.Characters;
using Game.Account.Subscriptions;

namespace Game.Account.Matches;

/// <summary>Works out the gold that matches bring.</summary>
public static class MatchGoldRules
{
    /// <summary>Gold for each second that the player survives.</summary>
    public static float GetTimeFactor(PlayerAccount account) => account.Config.BattleConfig.GetGoldTimeFactor((int)account.Player.Data.League, account.IsEconomyGroupOne);

    /// <summary>The most that the matches of a day bring, before bonuses.</summary>
    public static int GetMaxPerDay(PlayerAccount account) => account.Config.BattleConfig.GetMaxGoldPerDayByLeague((int)account.Player.Data.League, account.IsEconomyGroupOne);

    /// <summary>What a match brings altogether, with the bonuses of the player and of the character he played.</summary>
    /// <remarks>The character's title is that from before the match.</remarks>
    public static int GetTotal(PlayerAccount account, string charId, int gold, long now)
    {
        var trophies = CharacterRules.Find(account, charId)?.Trophies ?? 0;
        return gold + account.Config.PrestigeConfig.GetGoldBattleBonusForScore((int)trophies, gold) + SubscriptionRules.GetBonusGold(account, gold, now);
    }
}
