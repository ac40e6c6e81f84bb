/*
 * Fills a player account with fixed example state and builds single products, so that shop screens
 * can be shown on their own. Furnish writes into the account it is given, and ShopViewController
 * calls it from its sample handler. The other public methods return new objects and read the
 * account and clock from Caches. Offers and products share the private builders Sell and Sale, so
 * prices and reward lists take shape in one place.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Account.PiggyBank;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Metagame;
using Protos;

namespace Game.Screens.Shop;

/// <summary>The contents of the shop, for screens that are opened on their own.</summary>
public static partial class ShopSamples
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// In seconds, as the expiry times below add it to the clock: a 9-hour bundle ends 9 * 3600 =
    /// 32400 after now.
    /// </summary>
    private const int Hour = 60 * 60;

    public static void Furnish(PlayerAccount account)
    {
        account.Wallet.EarnGold(12480);
        account.Wallet.EarnGems(350);
        // The league is written straight into the data, so Touch has to follow; the same holds for
        // the offers at the end.
        account.Player.Data.League = 4;
        account.Player.Touch();
        foreach (var animal in (ReadOnlySpan<string>)["lion", "cat", "frog"])
            CharacterRules.Earn(account, animal, 1);

        account.Subscription.Replace(new Subscription { IsFeatureActive = true, AllowNewSubscribers = true });
        TutorialRules.Set(account, MetagameTutorialStepType.Complete);
        account.PiggyBank.Replace(new DataPiggyBank { Level = 1, League = 1 });
        PiggyBankRules.AddPoints(account, "chest_3", Caches.Clock.Now());

        // A price of 0 in soft currency makes this the free entry among the daily offers.
        DataOffer gift = new() { Product = Sell("gift", "soft", 0, Make(RewardCategory.Currency, "soft", 50)) };
        Add(account, OfferBundles.Daily, 9, gift, Sale(Make(RewardCategory.Character, "cat", 25)), Sale(Make(RewardCategory.Character, "lion", 10)),
            new DataOffer { Section = ShopSections.Skin, Type = OfferTypes.NewSkin, Product = Sell("skin", "hard", 100, Make(RewardCategory.Skin, "penguin", 1)) },
            new DataOffer { Section = ShopSections.Primary, Type = OfferTypes.NewChar, Priority = 10, Value = 1, Product = Sell("new_char", "hard", 120, Make(RewardCategory.Character, "owl", 1)) });
        Add(account, OfferBundles.League, 60, new DataOffer
        {
            Value = 3,
            TitleKey = "league_offer_title",
            Priority = 40,
            Product = Sell("league_4", "sku", 0, Make(RewardCategory.Currency, "hard", 300), Make(RewardCategory.Currency, "soft", 2500), Make(RewardCategory.Chest, "chest_4", 2)),
        });
        Add(account, OfferBundles.Event, 30, new DataOffer { Section = "events", Type = OfferTypes.Event, Product = Sell("event_chest", "hard", 60, Make(RewardCategory.Chest, "chest_3", 1)) });
        // Sell sets only type and price, so the store id of the "sku" offer is filled in here. The
        // League bundle must already be added, since its first offer is looked up by index.
        account.Offers.Data.OfferBundles[OfferBundles.League].Offers[0].Product.BuyInfo.Info = "thicket.leagueoffer4";
        account.Offers.Touch();
    }

    public static Reward Make(RewardCategory category, string type, uint amount) => new() { Category = category, Type = type, Amount = amount };

    public static ShopProduct Offer(params Reward[] rewards) =>
        new MetagameOffer(Caches.Account, new DataOffer { Product = Sell("sample", "hard", 120, rewards), Value = 2 }, OfferBundles.Daily, Caches.Clock.Now() + 7 * Hour).OfferProduct;

    /// <summary>An animal of the week with a gift.</summary>
    public static ShopProduct Weekly(string animal) => new MetagameOffer(Caches.Account, new DataOffer
    {
        SegmentationID = "weekly_char",
        TitleKey = "animal_of_the_week",
        Product = Sell("weekly_char", "hard", 130, Make(RewardCategory.Character, animal, 1), Make(RewardCategory.Currency, "soft", 400)),
    }, OfferBundles.Daily, Caches.Clock.Now() + 7 * Hour).OfferProduct;

    /// <summary>
    /// Built directly as a daily offer product, without a MetagameOffer and hence without an
    /// expiry. The same reward goes into both the product and its Deal, each priced at 80 soft.
    /// </summary>
    public static ShopProduct Deal(Reward reward) => new(Caches.Account, Sell("sample", "soft", 80, reward), ShopSections.DailyOffers) { Deal = Sale(reward) };

    /// <summary>
    /// The id comes from the reward's type, as in "cat_tokens", so two sales of one type in a
    /// bundle would share an id.
    /// </summary>
    private static DataOffer Sale(Reward reward) => new() { MaxPurchases = 3, MinPurchasesToChargeWithHard = 3, Product = Sell($"{reward.Type}_tokens", "soft", 80, reward) };

    private static Product Sell(string id, string currency, uint price, params Reward[] rewards) => new() { Id = id, Rewards = { rewards }, BuyInfo = new BuyInfo { Type = currency, Price = price } };

    /// <summary>
    /// Expiry counts from the moment of the call, so the bundles of one Furnish call end 9, 60 and
    /// 30 hours later.
    /// </summary>
    private static void Add(PlayerAccount account, string kind, int hours, params DataOffer[] offers) =>
        OfferRules.Set(account, kind, new DataOfferBundle { Expiration = (ulong)(Caches.Clock.Now() + hours * Hour), Offers = { offers } });
}
