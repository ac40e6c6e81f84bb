using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Metagame;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Protos;

namespace Thicket.Views;

/// <summary>Products of all kinds on cards.</summary>
[Screen]
internal sealed partial class SampleCardsController : MenuController<SampleCardsView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind]
    public IReadOnlyList<ProductCard> Products =>
    [
        Offer(Make(RewardCategory.Character, "owl", 1)),
        Offer(Make(RewardCategory.Skin, "penguin", 1), Make(RewardCategory.Character, "penguin", 30)),
        Offer(new Reward { Category = RewardCategory.Skin, Type = "panda", Amount = 2, Rarity = 1 }),
        Offer(Make(RewardCategory.Chest, "chest_8", 1)),
        Offer(Make(RewardCategory.Chest, "chest_4", 1), Make(RewardCategory.Currency, "hard", 250), Make(RewardCategory.Character, "unlocked", 80)),
        Offer(Make(RewardCategory.Treats, "lion", 40)),
        Deal(ShopSections.DailyOffers, Make(RewardCategory.Character, "cat", 25)),
        Deal("1_section_chests", Make(RewardCategory.Chest, "chest_3", 1)),
        Deal("3_section_soft", new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 9500, Key = "gold_giant" }),
        Deal("1_section_subscription", new Reward { Category = RewardCategory.Subscription, Type = "week", Amount = 1, Key = "premium_pass" }),
        Deal(ShopSections.PiggyBank),
        new ProductCard(new ShopProduct(Account, null, ShopSections.DailyOffers) { UnlockLeague = 4 }),
    ];

    private PlayerAccount Account => Caches.Account;

    private static Reward Make(RewardCategory category, string type, uint amount) => new() { Category = category, Type = type, Amount = amount };

    private static Product Sell(params Reward[] rewards) => new() { Id = rewards.FirstOrDefault()?.Type ?? "", Rewards = { rewards }, BuyInfo = new BuyInfo { Type = "hard", Price = 120 } };

    private ProductCard Offer(params Reward[] rewards) => new(new MetagameOffer(Account, new DataOffer { Product = Sell(rewards), Value = 2 }, OfferBundles.Daily, Caches.Clock.Now() + 7000).OfferProduct);

    private ProductCard Deal(string section, params Reward[] rewards) => new(new ShopProduct(Account, Sell(rewards), section));

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        account.Wallet.EarnGems(500);
        CharacterRules.Earn(account, "cat", 1);
    }
}

/// <summary>A product in the colours of its kind.</summary>
internal sealed partial record ProductCard(ShopProduct Product)
{
    [Dependency] private static partial ShopProductsMap Map { get; }

    [Bind] public PanelLook? Look => Map.GetShopProductTheme(Product, 0).Card;
    [Bind] public bool HasValue => Product.IsDiscounted;
}
