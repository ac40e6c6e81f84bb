using Game.Account.AbTests;
using Game.Account.Routes;

namespace Game.Account.Players;

/// <summary>Gives players gold for their gems, where it is all they lack.</summary>
public static class GemExchangeRules
{
    /// <summary>The gems that a player pays for some gold.</summary>
    public static int GetPrice(PlayerAccount account, int missingGold) =>
        account.Config.PlayerConfig.GetGemsNeedForMissingGold(missingGold, (int)account.Player.Data.League, account.IsEconomyGroupOne);

    /// <exception cref="RequestException">There are not enough gems.</exception>
    public static void Exchange(PlayerAccount account, int missingGold)
    {
        var price = GetPrice(account, missingGold);
        if (missingGold <= 0 || account.Wallet.Gems < price)
            throw new RequestException(QuenzaCodes.PreconditionFailed);

        account.Wallet.SpendGems(price);
        account.Wallet.EarnGold(missingGold);
    }
}
