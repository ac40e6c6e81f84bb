using Game.Account.Shop;
using Game.Metagame.Shop;
using Protos;

namespace Game.Metagame.Tests.Shop;

public sealed class ShopCashierTests : CacheTest
{
    [Theory]
    [InlineData("hard", 101, 1.5f, "101", "151")]
    [InlineData("soft", 250, 3, "250", "750")]
    [InlineData("hard", 100, 1.3f, "100", "130")]
    [InlineData("hard", 40, 1, "40", "40")]
    [InlineData("hard", 0, 2, "FREE", "FREE")]
    public void The_price_before_a_discount_follows_from_what_the_offer_is_worth(string currency, uint price, float value, string now, string before)
    {
        var offer = new DataOffer { Product = Sell(currency, price), Value = value };
        var product = new MetagameOffer(Account, offer, OfferBundles.Daily, Now + 60).OfferProduct;
        Assert.Equal((now, before), (product.GetFormattedPriceString(Now), product.GetOriginalPriceString(Caches.ShopCache, Now)));
    }

    [Fact]
    public void Subscribers_see_what_a_chest_costs_others()
    {
        Config.ConfigStore = new ConfigStore { Subscription = new ConfigSubscription { ChestDiscount = 0.25f } };
        var chest = new ShopProduct(Account, new Product { Id = "chest", Rewards = { new Reward { Category = RewardCategory.Chest, Type = "chest_2", Amount = 1 } }, BuyInfo = new BuyInfo { Type = "hard", Price = 40 } }, "1_section_chests");
        Assert.Equal(("40", "40"), (chest.GetFormattedPriceString(Now), chest.GetOriginalPriceString(Caches.ShopCache, Now)));

        (Account.Subscription.Data.IsFeatureActive, Account.Subscription.Data.DiscountedChest, Account.Subscription.Data.ExpiresAt) = (true, "chest_2", (ulong)Now + 1000);
        Account.Subscription.Touch();
        Assert.Equal(("30", "40"), (chest.GetFormattedPriceString(Now), chest.GetOriginalPriceString(Caches.ShopCache, Now)));

        Account.Wallet.EarnGems(30);
        Assert.True(chest.HasEnoughCurrency(Now));
    }

    [Theory]
    [InlineData("soft", 100, 0, true)]
    [InlineData("soft", 101, 0, false)]
    [InlineData("hard", 5, 0, false)]
    [InlineData("sku", 9999, 0, true)]
    [InlineData("soft", 60, 1, false)]
    public void Players_can_pay_what_is_in_their_account_and_real_money_is_asked_for_later(string currency, uint price, int timesBought, bool canPay)
    {
        Account.Wallet.EarnGold(100);
        var deal = new DataOffer { Product = Sell(currency, price), TimesBought = timesBought, MaxPurchases = 3, MinPurchasesToChargeWithHard = -1 };
        var product = new ShopProduct(Account, deal.Product, timesBought > 0 ? ShopSections.DailyOffers : "3_section_soft") { Deal = deal };
        Assert.Equal(canPay, product.HasEnoughCurrency(Now));
    }

    private static Product Sell(string currency, uint price) =>
        new() { Id = "thing", Rewards = { new Reward { Category = RewardCategory.Sticker, Type = "hello", Amount = 1 } }, BuyInfo = new BuyInfo { Type = currency, Price = price, Info = "thing" } };
}
