/*
 * Checks what shop products cost, whether they can be bought and how the store presents them, on
 * an account with a small configuration. Sell builds a product of the catalogue from a reward and
 * a price, while deals and offers also bring a DataOffer, through Deal or MetagameOffer. GetPrice
 * works out the cost from the account and the deal. ShopRules.Pay charges it and changes the
 * account, so the order of payments matters.
 */
using Game.Account.Configuration;
using Game.Account.Shop;
using Protos;
using CurrencyType = Game.Account.Shop.CurrencyType;

namespace Game.Account.Tests.Shop;

public sealed class ShopProductTests
{
    private const long Now = 100;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(
        new ConfigGameInfo
        {
            ConfigPlayer = new ConfigPlayer { CurrencyExchangeMin = 7 },
            ConfigOffers = new ConfigOffer { OfferSlotsPerLeague = { 2, 3, 5 } },
            ConfigStore = new ConfigStore
            {
                Subscription = new ConfigSubscription { ChestDiscount = 0.25f },
                Refund = new Refund { Map = { ["pass"] = 3000 } },
                ShopSpecialThemes =
                {
                    new ShopSpecialTheme { Theme = "snow", StartsAt = 10, EndsAt = 100, EligibleSections = { "1_section_chests" } },
                    new ShopSpecialTheme { Theme = "sand", StartsAt = 20, EndsAt = 99 },
                },
            },
        },
        Now));

    /// <summary>
    /// Prices are looked up by group and then by league. A group without an entry of its own, such
    /// as b, gets the prices of economy_group_one, here 30 for league 2.
    /// </summary>
    [Theory]
    [InlineData("a", 1, 20)]
    [InlineData("a", 2, 10)] // this group has no price for the league; prices of other groups do not count then
    [InlineData("", 2, 30)]
    [InlineData("b", 2, 30)]
    public void Prices_depend_on_group_and_league(string group, uint league, int expected)
    {
        var price = Price("hard", 10);
        price.AbTest["a"] = new BuyInfoAbTest { BuyInfoByLeague = { [1] = Price("hard", 20) } };
        price.AbTest["economy_group_one"] = new BuyInfoAbTest { BuyInfoByLeague = { [2] = Price("hard", 30) } };
        _account.AbTests.Data.Groups["shop_chest_prices"] = group;
        _account.Player.Data.League = league;

        Assert.Equal(expected, Sell(Chest, price).GetPrice().Gems);
    }

    /// <summary>
    /// With a limit of purchases the price is 100 times the number of this purchase, so the second
    /// costs 200. Once TimesBought reaches MinPurchasesToChargeWithHard, gems are asked instead,
    /// here the 7 of CurrencyExchangeMin.
    /// </summary>
    [Theory]
    [InlineData(0, 3, 2, 100, 0)]
    [InlineData(1, 3, 2, 200, 0)]
    [InlineData(2, 3, 2, 0, 7)] // from the third purchase on, the deal costs gems
    [InlineData(2, 3, -1, 300, 0)] // this deal never costs gems
    [InlineData(5, 0, 0, 100, 0)] // without a limit of purchases the price does not rise
    public void A_daily_deal_costs_more_each_time(int bought, int most, int hardFrom, int gold, int gems)
    {
        var deal = new DataOffer { TimesBought = bought, MaxPurchases = most, MinPurchasesToChargeWithHard = hardFrom, Product = new Product { Rewards = { Chest }, BuyInfo = Price("soft", 100) } };

        Assert.Equal(new ShopCurrency(gold, gems), new ShopProduct(_account, deal.Product, ShopSections.DailyOffers) { Deal = deal }.GetPrice());
    }

    [Fact]
    public void Nobody_pays_for_cards_of_a_full_album()
    {
        var pack = new Reward { Category = RewardCategory.Pack, Type = "1", Amount = 1 };
        // The card is kept in a variable because the test marks it as stuck later, and the account
        // must see that change through the album.
        var card = new PlayerCard { Card = new Card { Index = 1 } };
        _account.Get<GetPlayerAlbumsAnswer>().Replace(new GetPlayerAlbumsAnswer { Albums = { new Album { Chapters = { new Chapter { Sets = { new Set { PlayerCards = { card } } } } } } } });
        Assert.True(OfferRules.IsOfUse(Sell(pack, Price("hard", 12)), Now));
        card.Stuck = true;
        Assert.False(OfferRules.IsOfUse(Sell(pack, Price("hard", 12)), Now));
        // A deal that costs nothing stays of use even when the album is full.
        Assert.True(OfferRules.IsOfUse(Sell(pack, Price("hard", 0)) with { Deal = new DataOffer() }, Now));
    }

    [Fact]
    public void Subscribers_get_one_chest_for_less()
    {
        _account.Wallet.EarnGems(100);
        _account.Subscription.Replace(new Subscription { IsFeatureActive = true, ExpiresAt = Now + 1, DiscountedChest = "chest_1" });

        // The discount of 0.25 turns 10 into 7.5, which is charged as 8. The first payment uses it
        // up for chest_1, and the account remembers this, since Sell makes a new product each
        // time.
        Assert.Equal([8, 10], Enumerable.Range(0, 2).Select(_ => ShopRules.Pay(Sell(Chest, Price("hard", 10)), Now).Gems));
    }

    /// <summary>
    /// Upper and lower case do not matter. The text 1 must stay unknown, although Enum.TryParse
    /// would accept it as the number of a value.
    /// </summary>
    [Theory]
    [InlineData("SKU", CurrencyType.Sku)]
    [InlineData("Hard", CurrencyType.Hard)]
    [InlineData("seasonal", CurrencyType.Unknown)]
    [InlineData("1", CurrencyType.Unknown)]
    public void Currencies_are_known_by_their_names(string type, CurrencyType expected) => Assert.Equal(expected, Sell(Chest, Price(type, 1)).CurrencyType);

    /// <summary>
    /// A price of 0, an unknown currency and a missing BuyInfo all keep a product without a deal
    /// from being bought.
    /// </summary>
    [Fact]
    public void Nothing_of_the_catalogue_is_free()
    {
        Assert.False(ShopRules.CanBuy(Sell(Chest, Price("hard", 0)), Now));
        Assert.False(ShopRules.CanBuy(Sell(Chest, Price("berries", 0)), Now));
        Assert.False(ShopRules.CanBuy(Sell(Chest, null), Now));
    }

    [Fact]
    public void Chests_of_events_never_sell_out()
    {
        _account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "shell", Amount = 25, ExpireDate = new() { Seconds = Now + 1 } });
        var offer = new DataOffer { Product = new Product { Id = "shells", Rewards = { Chest }, BuyInfo = new BuyInfo { Type = "seasonal", Info = "shell", Price = 10 } } };
        var product = new MetagameOffer(_account, offer, OfferBundles.Event, Now + 1).OfferProduct;

        ShopRules.Pay(product, Now);
        ShopRules.Pay(product, Now);

        // Two payments of 10 leave 5 of the 25 shells, so a third purchase fails for want of
        // shells and not because the product is sold out.
        Assert.False(ShopRules.CanBuy(product, Now));
        Assert.Equal((5, false), (_account.Events.Data.SeasonalCurrencies[0].Amount, product.IsSoldOut));
    }

    [Fact]
    public void The_store_knows_places_prices_and_themes()
    {
        var store = _account.Config.StoreConfig;

        // This is one more than 5, the largest count in OfferSlotsPerLeague.
        Assert.Equal(6, store.GetMaxDailyOfferSlots());
        // A slot opens in the first league whose count reaches it: the counts 2, 3 and 5 open slot
        // 3 in league 1 and slot 4 in league 2. No count reaches slot 6, which gives 0.
        Assert.Equal([0, 1, 2, 0], new[] { 2, 3, 4, 6 }.Select(store.GetUnlockLeagueForSlot));
        // A product that is missing from the refund map gets 64800.
        Assert.Equal([3000, 64800], new[] { "pass", "other" }.Select(store.GetIapPrice));
        // A theme still runs in the second of its EndsAt. At 99 both themes run and sand is
        // chosen; at 100 snow is left, and at 101 there is none.
        Assert.Equal(["sand", "snow", null], new long[] { 99, 100, 101 }.Select(now => store.GetActiveSpecialTheme(now)?.Theme));
        // At 100 the theme is snow, whose EligibleSections take in the section that Sell uses.
        Assert.True(store.ShouldOverrideShopProductTheme(Sell(Chest, Price("hard", 1)), 100));
    }

    [Fact]
    public void Offers_come_by_priority_and_the_newest_first_among_equals()
    {
        MetagameOffer[] offers = [Offer("a", 5), Offer("b", 5), Offer("c", 5), Offer("d", 10)];

        // Higher priority comes first, and among equals the order of the input is reversed. The
        // comparison relies on an offer's text being the Id of its product.
        Assert.Equal(["d", "c", "b", "a"], OfferRules.SortByPriority(offers).Select(static offer => $"{offer}"));
    }

    /// <summary>
    /// The look of a chest depends on its type just when it is sold as an offer; in the chest
    /// section the same product gets the common ChestProduct.
    /// </summary>
    [Theory]
    [InlineData(ShopProductTemplateType.BlackChest, "chest_8")]
    [InlineData(ShopProductTemplateType.OfferGenericRewards, "chest_1")]
    [InlineData(ShopProductTemplateType.LegendaryBlackChest, "chest_10")]
    public void Special_chests_have_cards_of_their_own(ShopProductTemplateType expected, string chest)
    {
        var product = new Product { Rewards = { new Reward { Category = RewardCategory.Chest, Type = chest } } };

        Assert.Equal(expected, new MetagameOffer(_account, new DataOffer { Product = product }, "", Now).OfferProduct.Visual.TemplateType);
        Assert.Equal(ShopProductTemplateType.ChestProduct, new ShopProduct(_account, product, ShopSections.Chests).Visual.TemplateType);
    }

    /// <summary>
    /// Builds a new message on each use, so no two products share a reward that one of them could
    /// change.
    /// </summary>
    private static Reward Chest => new() { Category = RewardCategory.Chest, Type = "chest_1", Amount = 1 };

    private static BuyInfo Price(string type, uint price) => new() { Type = type, Price = price };

    private MetagameOffer Offer(string id, float priority) => new(_account, new DataOffer { Priority = priority, Product = new Product { Id = id } }, "", Now);

    /// <summary>
    /// A null price leaves BuyInfo unset, and no Deal is given, so the rules for catalogue products
    /// apply.
    /// </summary>
    private ShopProduct Sell(Reward reward, BuyInfo? price) => new(_account, new Product { Id = "product", Rewards = { reward }, BuyInfo = price }, ShopSections.Chests);
}
