/*
 * Shows products that differ in currency, price and state. Sell makes each plain product, Discount
 * sends one through an offer, and Sample sets the wallet that the prices are seen against.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Metagame;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Products of every kind with their prices.</summary>
[Screen]
internal sealed partial class SamplePricesController : MenuController<SamplePricesView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// With 260 gold and 500 gems, the prices 15 and 250 are within reach and 900 is not. The
    /// bought product is a copy whose Deal is replaced.
    /// </summary>
    [Bind] public IReadOnlyList<ShopProduct> Products => [Sell("hard", 15), Sell("hard", 900), Sell("soft", 250), Sell("sku", 0, "thicket.gems_small"), Sell("hard", 0), Sell("hard", 40) with { Deal = new DataOffer { Bought = true } }, Sell("seasonal", 30, "tickets"), Discount()];

    [Bind] public long Ends => Caches.Clock.Now() + 7260;

    private PlayerAccount Account => Caches.Account;

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Wallet.EarnGold(260);
        account.Wallet.EarnGems(500);
    }

    /// <summary>
    /// The id joins currency and price, as in "hard15", so products with the same pair would share
    /// an id.
    /// </summary>
    private ShopProduct Sell(string currency, uint price, string info = "") =>
        new(Account, new Product { Id = $"{currency}{price}", Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 100 } }, BuyInfo = new BuyInfo { Type = currency, Price = price, Info = info } }, "") { Deal = new DataOffer() };

    private ShopProduct Discount()
    {
        // Only the product data goes on; the offer makes its own ShopProduct from it.
        var product = Sell("hard", 101);
        var offer = new DataOffer { Product = product.ProductData, Value = 1.5f };
        return new MetagameOffer(Account, offer, OfferBundles.Daily, Ends).OfferProduct;
    }
}
