using Game.Account.AbTests;
using Game.Account.Routes;

namespace Game.Account.Players;

/// <summary>Exchanges gems for the gold that a player lacks for a purchase.</summary>
public static class GemExchangeRules
{
    /// <summary>The price of an amount of gold, in gems.</summary>
    public static int GetPrice(PlayerAccount account, int missingGold) =>
        account.Config.PlayerConfig.GetGemsNeedForMissingGold(missingGold, (int)account.Player.Data.League, account.IsEconomyGroupOne);

    /// <exception cref="RequestException">The player has too few gems.</exception>
    public static void Exchange(PlayerAccount account, int missingGold)
    {
        var price = GetPrice(account, missingGold);
        if (missingGold <= 0 || account.Wallet.Gems < price)
            throw new RequestException(QuenzaCodes.PreconditionFailed);

        account.Wallet.SpendGems(price);
        account.Wallet.EarnGold(missingGold);
    }
}
