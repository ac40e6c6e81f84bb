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

    /// <summary>It is on sale for something that accounts hold, and would be of use. The player may still have too little to pay.</summary>
    public static bool IsOnSale(ShopProduct product, long now) =>
        product is { IsLocked: false, IsSoldOut: false, IsIap: false, BuyInfo: { } price, Rewards.Count: > 0 }
        && (price.Price == 0 ? product.IsOffer : !product.GetPrice().IsZero)
        && OfferRules.IsOfUse(product.Account, product.Rewards, now);

    public static bool CanBuy(ShopProduct product, long now) => IsOnSale(product, now) && GetPrice(product, now).CanPay(product.Account, now);

    /// <summary>Takes the price, gives what was bought and counts the purchase.</summary>
    /// <param name="rewards">What the product turned out to hold; nothing in it is left open.</param>
    /// <exception cref="RequestException">The product is not on sale, or the player cannot pay.</exception>
    public static RewardsDelta Buy(ShopProduct product, IEnumerable<Reward> rewards, long now)
    {
        if (!CanBuy(product, now))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{product} cannot be bought now.");

        var account = product.Account;
        using var _ = account.Hold();
        GetPrice(product, now).Pay(account, now);
        if (product.IsSingleChest)
            ChestDiscountRules.UseUp(account, product.Rewards[0].Type, now);

        // Offers say by what the player has whether they are sold out, and the purchase is to be counted before that changes.
        var bought = rewards.ToArray();
        OfferRules.CountPurchase(product);
        return RewardRules.Earn(account, bought, now);
    }

    /// <summary>Gives what was paid for with real money.</summary>
    public static RewardsDelta Deliver(ShopProduct product, long now)
    {
        var account = product.Account;
        using var _ = account.Hold();
        Reward[] rewards = [.. product.Rewards];
        account.Player.Data.IsPayingUser = true;
        account.Player.Touch();
        OfferRules.CountPurchase(product);
        return RewardRules.Earn(account, rewards, now);
    }

    /// <summary>Some chests are on sale only where the server shows them.</summary>
    private static bool IsHiddenChestShown(PlayerAccount account, Product product) => product.Hidden && account.Get<DataFeatureStatus>().Data.ShowHiddenProducts;
}
