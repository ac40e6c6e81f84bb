using Game.Account.Clans;
using Game.Account.Missions;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.Shop;

/// <summary>Sells things for what players have in their accounts. Real money is none of it.</summary>
public static class ShopRules
{
    /// <summary>A product of the catalogue; none when the player cannot see it there.</summary>
    public static ShopProduct? Find(PlayerAccount account, string section, string productId) =>
        account.Config.StoreConfig.GetProduct(section, productId) is { } product && (section != ShopSections.Hidden || IsHiddenChestShown(account, product))
            ? new ShopProduct(account, product, section)
            : null;

    /// <summary>What the player pays, with the discount that subscribers have.</summary>
    public static ShopCurrency GetPrice(ShopProduct product, long now)
    {
        var price = product.GetPrice();
        return product.IsSingleChest ? price with { Gems = ChestDiscountRules.GetPrice(product.Account, product.Rewards[0].Type, price.Gems, now) } : price;
    }

    /// <summary>The player can have it, and it would be of use to him. He may still have too little to pay.</summary>
    public static bool IsOnSale(ShopProduct product, long now) =>
        product is { IsLocked: false, IsSoldOut: false, BuyInfo: { } price }
        && (product.IsPiggyBank ? PiggyBankRules.CanBeOpened(product.Account, now) : product.Rewards.Count > 0)
        && (product.IsIap || (price.Price == 0 ? product.IsOffer : !product.GetPrice().IsZero))
        && OfferRules.IsOfUse(product.Account, product.Rewards, now);

    /// <summary>The player has what it costs in his account.</summary>
    public static bool CanBuy(ShopProduct product, long now) => !product.IsIap && IsOnSale(product, now) && GetPrice(product, now).CanPay(product.Account, now);

    /// <summary>Takes the price of a product and counts the purchase. What it holds is still to be given.</summary>
    /// <returns>What the player has paid.</returns>
    /// <exception cref="RequestException">The product is not on sale, or the player cannot pay.</exception>
    public static ShopCurrency Pay(ShopProduct product, long now)
    {
        if (!CanBuy(product, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{product} cannot be bought now.");

        var (account, price) = (product.Account, GetPrice(product, now));
        using var _ = account.Hold();
        price.Pay(account, now);
        if (product.IsSingleChest)
            ChestDiscountRules.UseUp(account, product.Rewards[0].Type, now);

        OfferRules.CountPurchase(product);
        if (price.IsZero)
            MissionRules.Count(account, MetagameMissionsType.PurchaseFreeOffer, 1, now);

        return price;
    }

    /// <summary>Gives what was paid for with real money.</summary>
    /// <param name="rewards">What the product turned out to hold.</param>
    public static RewardsDelta Deliver(ShopProduct product, IEnumerable<Reward> rewards, long now)
    {
        var account = product.Account;
        using var _ = account.Hold();
        account.Player.Data.IsPayingUser = true;
        account.Player.Touch();
        OfferRules.CountPurchase(product);
        if (ClanPackageRules.GetTicketBonus(account, product.Sku, now) is > 0 and var tickets)
            account.Wallet.EarnClanTickets(tickets);

        return RewardRules.Earn(account, rewards, now);
    }

    /// <summary>Some chests are on sale only where the server shows them.</summary>
    private static bool IsHiddenChestShown(PlayerAccount account, Product product) => product.Hidden && account.Get<DataFeatureStatus>().Data.ShowHiddenProducts;
}
