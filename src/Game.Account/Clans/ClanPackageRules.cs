using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Clans;

/// <summary>Shares packages bought with real money among clan members.</summary>
public static class ClanPackageRules
{
    /// <summary>The clan tickets that the buyer gets for a purchase.</summary>
    public static int GetTicketBonus(PlayerAccount account, string? sku, long now) =>
        (account.Config.ClanConfig.GetClanPurchaseConfig(sku)?.Tickets ?? 0) * PromotionRules.GetClanBonusMultiplier(account, now);

    public static bool CanClaim(PlayerAccount account, string sku) => account.Config.ClanConfig.GetClanPurchaseConfig(sku) is { } package && account.Wallet.ClanTickets >= package.Cost;

    /// <summary>Gives the player a share for its price in clan tickets.</summary>
    /// <exception cref="RequestException">The player has too few tickets.</exception>
    public static void Claim(PlayerAccount account, string sku, long now)
    {
        if (!CanClaim(account, sku))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "There are not enough clan tickets.");

        using var _ = account.Hold();
        account.Wallet.SpendClanTickets(account.Config.ClanConfig.GetClanPurchaseConfig(sku)!.Cost);
        Share(account, sku, now);
    }

    /// <summary>Gives the rewards of one share. The buyer gets the same whenever a member takes one.</summary>
    public static void Share(PlayerAccount account, string sku, long now)
    {
        if (account.Config.ClanConfig.GetClanPurchaseConfig(sku) is { } package)
            RewardRules.Earn(account, package.Rewards, now);
    }
}
