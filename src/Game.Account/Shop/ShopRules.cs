using Game.Account.Clans;
using Game.Account.Missions;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Subscriptions;
using Protos;

namespace Game.Account.Shop;

/// <summary>Sells products for gold, gems and event currencies, and delivers those paid with real money.</summary>
public static class ShopRules
{
    /// <summary>A product of the catalogue; null if it does not exist or is hidden from the player.</summary>
    public static ShopProduct? Find(PlayerAccount account, string section, string productId) =>
        account.Config.StoreConfig.GetProduct(section, productId) is { } product && (section != ShopSections.Hidden || IsHiddenChestShown(account, product))
            ? new ShopProduct(account, product, section)
            : null;

    /// <summary>The player's price, including the discount for subscribers.</summary>
    public static ShopCurrency GetPrice(ShopProduct product, long now)
    {
        var price = product.GetPrice();
        return product.IsSingleChest ? price with { Gems = ChestDiscountRules.GetPrice(product.Account, product.Rewards[0].Type, price.Gems, now) } : price;
    }

    /// <summary>True if the product is available and useful to the player, whether or not the player can pay.</summary>
    public static bool IsOnSale(ShopProduct product, long now) =>
        product is { IsLocked: false, IsSoldOut: false, BuyInfo: { } price }
        && (product.IsPiggyBank ? PiggyBankRules.CanBeOpened(product.Account, now) : product.Rewards.Count > 0)
        && (product.IsIap || (price.Price == 0 ? product.IsOffer : !product.GetPrice().IsZero))
        && OfferRules.IsOfUse(product, now);

    /// <summary>True if the player can buy the product with the money in the account.</summary>
    public static bool CanBuy(ShopProduct product, long now) => !product.IsIap && IsOnSale(product, now) && GetPrice(product, now).CanPay(product.Account, now);

    /// <summary>Takes the price and counts the purchase. The caller gives the rewards.</summary>
    /// <returns>The price paid.</returns>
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

    /// <summary>Counts a payment with real money, and adds the clan tickets that come with it. Every product brings them, whatever it holds.</summary>
    public static void CountPayment(PlayerAccount account, string sku, long now)
    {
        using var _ = account.Hold();
        account.Player.Data.IsPayingUser = true;
        account.Player.Touch();
        if (ClanPackageRules.GetTicketBonus(account, sku, now) is > 0 and var tickets)
            account.Wallet.EarnClanTickets(tickets);
    }

    /// <summary>Delivers a product that was paid with real money.</summary>
    /// <param name="rewards">The product's rewards, already drawn.</param>
    public static RewardsDelta Deliver(ShopProduct product, IEnumerable<Reward> rewards, long now)
    {
        using var _ = product.Account.Hold();
        OfferRules.CountPurchase(product);
        return RewardRules.Earn(product.Account, rewards, now);
    }

    /// <summary>True if the server shows this hidden chest to the player.</summary>
    private static bool IsHiddenChestShown(PlayerAccount account, Product product) => product.Hidden && account.Get<DataFeatureStatus>().Data.ShowHiddenProducts;
}
