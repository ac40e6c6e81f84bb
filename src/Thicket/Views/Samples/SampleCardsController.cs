/*
 * Builds product cards that cover many reward categories, bundles and shop sections. Small helpers
 * make rewards, Sell wraps them in a product, and the card helpers turn that into a ShopProduct,
 * either directly or through a MetagameOffer. The cards read the account, the shop cache and the
 * clock, so Sample must have filled the account for the cards to show its state.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Products of all kinds on cards.</summary>
[Screen]
internal sealed partial class SampleCardsController : MenuController<SampleCardsView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Each read builds all the cards anew, with end times counted from the clock at that moment.
    /// Cards from two reads are therefore different instances. The list holds both card types,
    /// since SmallCard derives from SampleCard.
    /// </summary>
    [Bind]
    public IReadOnlyList<SampleCard> Products =>
    [
        Offer(Make(RewardCategory.Character, "owl", 1)),
        Weekly(Make(RewardCategory.Character, "frog", 1), Make(RewardCategory.Currency, "soft", 400)),
        Offer(Make(RewardCategory.Character, "frog", 1), Make(RewardCategory.Currency, "hard", 50)),
        Offer(AnyAnimal),
        Offer(AnyAnimal, Make(RewardCategory.Currency, "hard", 50)),
        Early(new Reward { Category = RewardCategory.Item, Type = "cluster_bomb", Amount = 1, Rarity = 2, ReceiverChar = "cat" }),
        Offer(new Reward { Category = RewardCategory.Item, Type = "bomb_fuel", Amount = 3, Rarity = 2 }),
        Offer(Make(RewardCategory.Skin, "penguin", 1)),
        Offer(Make(RewardCategory.Skin, "penguin", 1), Make(RewardCategory.Character, "penguin", 30)),
        Offer(Make(RewardCategory.Skin, "penguin", 1), Make(RewardCategory.Character, "penguin", 30), Make(RewardCategory.Currency, "soft", 500)),
        Offer(Legendary("cat", 3)),
        Early(Legendary("panda", 2), Make(RewardCategory.Character, "panda", 1)),
        Offer(AnySkin(0)),
        Offer(AnySkin(1)),
        Offer(Make(RewardCategory.Chest, "chest_8", 1)),
        Offer(Make(RewardCategory.Chest, "chest_10", 1)),
        Offer(Make(RewardCategory.Chest, "chest_4", 1), Make(RewardCategory.Currency, "hard", 250), Make(RewardCategory.Character, "unlocked", 80)),
        Offer(new Reward { Category = RewardCategory.Pack, Type = "3", Amount = 1, Rarity = 3, Key = "pack_rarity_3" }, Make(RewardCategory.Currency, "hard", 250)),
        Offer(Make(RewardCategory.Treats, "lion", 40)),
        Offer(Make(RewardCategory.Treats, "lion", 40), Make(RewardCategory.Currency, "soft", 500)),
        Offer(Make(RewardCategory.Treats, "lion", 40), Make(RewardCategory.Currency, "soft", 500), Make(RewardCategory.Character, "lion", 20)),
        Offer("huge-0", Make(RewardCategory.Character, "lion", 100), Make(RewardCategory.Character, "owl", 100), Make(RewardCategory.Currency, "soft", 5000)),
        Offer("huge-1", Make(RewardCategory.Character, "lion", 100), Make(RewardCategory.Character, "cat", 100), Make(RewardCategory.Character, "owl", 100), Make(RewardCategory.Currency, "soft", 10000)),
        Deal(ShopSections.Chests, Make(RewardCategory.Chest, "chest_3", 1)),
        Festive("chest_4"),
        new(Caches.ShopCache.GetSubscriptionIAPs().First()),
        Deal(ShopSections.PiggyBank),
        Small(ShopSections.DailyOffers, Make(RewardCategory.Character, "cat", 25)),
        Small(ShopSections.DailyOffers, new Reward { Category = RewardCategory.Item, Type = "bomb_fuel", Amount = 5, Rarity = 2, ReceiverChar = "cat" }),
        Small(ShopSections.DailyOffers, new Reward { Category = RewardCategory.Item, Type = "cluster_bomb", Amount = 5, Rarity = 2, ReceiverChar = "cat" }),
        Small(ShopSections.DailyOffers, Make(RewardCategory.Sticker, "default_type2", 1)),
        Small(ShopSections.SoftCurrency, new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 9500, Key = "gold_giant" }),
        new SmallCard(new ShopProduct(Account, new Product { Rewards = { Make(RewardCategory.Energy, "energy", 30) }, BuyInfo = new BuyInfo { Type = "seasonal", Info = "tickets", Price = 40 } }, ShopSections.Events)),
        new SmallCard(new MetagameOffer(Account, new DataOffer { Type = OfferTypes.SpecialEvent, Product = Sell("sample", [Make(RewardCategory.Energy, "energy", 90)]) }, OfferBundles.Daily, Caches.Clock.Now() + 7000).OfferProduct),
        new SmallCard(new ShopProduct(Account, null, ShopSections.DailyOffers) { UnlockLeague = 4 }),
    ];

    /// <summary>
    /// Names no particular animal: Type and TypeOrigin are both "locked", and Key supplies the
    /// icon. Each read gives a new message, so the two offers that use it share nothing.
    /// </summary>
    private static Reward AnyAnimal => new() { Category = RewardCategory.Character, Type = "locked", TypeOrigin = "locked", Amount = 1, Key = "icon_new_char" };

    private PlayerAccount Account => Caches.Account;

    /// <summary>
    /// Sets only category, type and amount. Rewards that also need a rarity, a key or a receiving
    /// animal are written out in full in the list.
    /// </summary>
    private static Reward Make(RewardCategory category, string type, uint amount) => new() { Category = category, Type = type, Amount = amount };

    /// <summary>
    /// Names no skin, only a rarity, and leaves Amount at its default of 0.
    /// </summary>
    private static Reward AnySkin(uint rarity) => new() { Category = RewardCategory.Skin, Type = "locked", TypeOrigin = "locked", Rarity = rarity };

    /// <summary>
    /// Amount carries the number of the skin here, not a count: Legendary("cat", 3) gives Type
    /// "cat" and Amount 3.
    /// </summary>
    private static Reward Legendary(string animal, uint skin) => new() { Category = RewardCategory.Skin, Type = animal, Amount = skin, Rarity = 1 };

    /// <summary>
    /// The price is 120 for whatever is sold, and the callers here all keep the default currency
    /// "hard". The nested braces add the array's elements to the message's own list, so the array
    /// itself is not kept.
    /// </summary>
    private static Product Sell(string id, Reward[] rewards, string currency = "hard") => new() { Id = id, Rewards = { rewards }, BuyInfo = new BuyInfo { Type = currency, Price = 120 } };

    /// <summary>
    /// Gives the product the id "sample". A string as first argument selects the other overload,
    /// which is how the two "huge" offers get their own ids.
    /// </summary>
    private SampleCard Offer(params Reward[] rewards) => Offer("sample", rewards);

    /// <summary>
    /// Wraps the product in a daily offer that ends 7000 after the current clock. The card shows
    /// the offer's OfferProduct rather than the bare product, so what the offer adds reaches the
    /// card.
    /// </summary>
    private SampleCard Offer(string id, params Reward[] rewards) =>
        new(new MetagameOffer(Account, new DataOffer { Product = Sell(id, rewards), Value = 2 }, OfferBundles.Daily, Caches.Clock.Now() + 7000).OfferProduct);

    /// <summary>
    /// Differs from Offer in its id and in the SpecialAccess bundle.
    /// </summary>
    private SampleCard Early(params Reward[] rewards) =>
        new(new MetagameOffer(Account, new DataOffer { Product = Sell("early", rewards), Value = 2 }, OfferBundles.SpecialAccess, Caches.Clock.Now() + 7000).OfferProduct);

    /// <summary>
    /// Stays in the daily bundle like Offer, and is told apart by its SegmentationID.
    /// </summary>
    private SampleCard Weekly(params Reward[] rewards) =>
        new(new MetagameOffer(Account, new DataOffer { SegmentationID = "weekly_char_1", Product = Sell("weekly", rewards), Value = 2 }, OfferBundles.Daily, Caches.Clock.Now() + 7000).OfferProduct);

    /// <summary>
    /// Puts the product straight into a shop section, without an offer, an end time or a Value.
    /// Rewards may be left out, as for the piggy bank; the product then has an empty reward list
    /// but still costs 120.
    /// </summary>
    private SampleCard Deal(string section, params Reward[] rewards) => new(new ShopProduct(Account, Sell("sample", rewards), section));

    /// <summary>
    /// The chest's name serves as both the product's id and the type of its reward.
    /// </summary>
    private SampleCard Festive(string chest)
    {
        var product = Sell(chest, [Make(RewardCategory.Chest, chest, 1)]);
        // Set before the product is wrapped, so the ShopProduct has the style from the start.
        product.Visual = new ProductVisual { StyleSheetKey = "spring_festival" };
        return new SampleCard(new ShopProduct(Account, product, ShopSections.Chests));
    }

    /// <summary>
    /// Same steps as Deal, but with exactly one reward and the small card type.
    /// </summary>
    private SmallCard Small(string section, Reward reward) => new(new ShopProduct(Account, Sell("sample", [reward]), section));

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Wallet.EarnGems(500);
        // The item rewards in Products that name a receiver name this animal.
        CharacterRules.Earn(account, "cat", 1);
        account.PiggyBank.Replace(new DataPiggyBank { Level = 2, Points = 7 });
        // The pack's Id 3 matches Type "3" of the pack reward in Products.
        account.Get<GetPlayerAlbumsAnswer>().Replace(new GetPlayerAlbumsAnswer { Albums = { new Album { Packs = { new Pack { Id = 3, NumCards = 5 } } } } });
    }
}

/// <summary>A product on a card.</summary>
internal partial record SampleCard(ShopProduct Product);

/// <summary>A product on a small card.</summary>
internal sealed record SmallCard(ShopProduct Product) : SampleCard(Product);
