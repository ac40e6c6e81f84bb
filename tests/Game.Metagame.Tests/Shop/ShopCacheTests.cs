using Game.Account.Characters;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Protos;

namespace Game.Metagame.Tests.Shop;

public sealed class ShopCacheTests : CacheTest
{
    private const int Hour = 60 * 60;

    public ShopCacheTests()
    {
        Config.ConfigChars.Add(new ConfigCharacter { Id = "cat" });
        Config.ConfigOffers = new ConfigOffer { OfferSlotsPerLeague = { 2, 3, 5 } };
        Config.ConfigStore = new ConfigStore
        {
            Refund = new Refund { Map = { ["gems_80"] = 699 } },
            ProductSections = { ["2_section_hard"] = new ProductList { Products = { Gems(500), Gems(80), Gems(1200) } } },
        };
    }

    private MetagameShopCache Shop => Caches.ShopCache;

    [Fact]
    public void Places_for_deals_that_higher_leagues_open_are_shown()
    {
        Receive("daily", Offer("a"), Offer("b"));

        Assert.Equal(["a", "b", "", "", ""], Shop.DailyProducts.Select(static product => product.ProductId));
        Assert.Equal([0, 0, 1, 2, 2], Shop.DailyProducts.Select(static product => product.UnlockLeague));
    }

    [Fact]
    public void An_offer_is_announced_once_until_it_comes_again()
    {
        Receive("scheduledWeekend", Offer("a"), Offer("b", priority: 100), Offer("c", platform: "iOS"));
        var told = 0;
        Shop.AddCacheObserverCallback(_ => told++);
        Assert.Equal("b", $"{Shop.Seen.FindNew(OfferKind.Scheduled)}");

        Shop.Seen.Mark(OfferKind.Scheduled);
        Shop.Seen.Mark(OfferKind.Scheduled);

        Assert.Equal((1, false), (told, Shop.Seen.HasNewOffer));
        Wait(Hour);
        Receive("scheduledWeekend", Offer("a"));
        Assert.Equal("a", $"{Shop.Seen.FindNew(OfferKind.Scheduled)}");
        Assert.Null(Shop.Seen.FindNew(OfferKind.Scheduled, SeenOffers.HighPriorityThreshold));
    }

    [Fact]
    public void Offers_of_what_the_player_has_got_are_gone()
    {
        Receive("huge", new DataOffer { Product = new Product { Id = "cat", Rewards = { new Reward { Category = RewardCategory.Character, Type = "cat", TypeOrigin = "locked", Amount = 1 } } } });
        Assert.NotNull(Shop.HugeOffer);

        CharacterRules.Earn(Account, "cat", 1);

        Assert.Null(Shop.HugeOffer);
    }

    [Fact]
    public void The_shop_tells_when_an_offer_has_ended()
    {
        Receive("league", Offer("a"));
        var hasEnded = false;
        Shop.AddCacheObserverCallback(shop => hasEnded = shop.OffersExpired);

        Wait(Hour - 1);
        Assert.False(hasEnded);
        Wait(1);
        Assert.True(hasEnded);
    }

    [Fact]
    public void Energy_is_offered_until_the_special_event_ends()
    {
        Account.AbTests.Data.Groups["dual_events"] = "true";
        Account.Events.Data.Events.Add(new Event { Type = "event_single", EndsAt = (ulong)Now + 60, EventEnergy = new EventEnergyConfig() });
        var energy = Offer("energy");
        energy.Product.Rewards[0].Category = RewardCategory.Energy;
        Receive(OfferBundles.Event, energy, Offer("gold"));

        Assert.Equal([Now + 60, Now + Hour], Shop.EventOffers.OrderBy(static offer => $"{offer}").Select(Shop.GetEnd));
    }

    [Fact]
    public void What_was_asked_for_outlives_the_offers_of_the_server()
    {
        Shop.OnNewContextualOffer(Bundle(Offer("moment")), actionId: 7);
        Receive("league", Offer("a"));
        Receive("huge", Offer("b"));

        Assert.Equal(("7", null, "b"), (Shop.ContextualOffer?.ContextualOfferId, Shop.LeagueOffer, $"{Shop.HugeOffer}"));

        Shop.OnNewLiveOpsOffer(Bundle(Offer("c")), "scheduled");
        Shop.OnNewLiveOpsOffer(Bundle(Offer("d")), "scheduled");
        Assert.Equal(["c", "d"], Shop.ScheduledOffers.Select(static offer => $"{offer}").Order());
    }

    [Theory]
    [InlineData(300, "gems_500", "gems_1200")]
    [InlineData(1000, "gems_1200", "gems_1200")]
    [InlineData(5000, "gems_1200", "gems_1200")]
    public void Packs_are_found_for_who_lacks_gems(int missing, string first, string second) =>
        Assert.Equal((first, second), ($"{Shop.IapOfferForMissingGems(missing).First}", $"{Shop.IapOfferForMissingGems(missing).Second}"));

    [Fact]
    public void Real_money_is_shown_in_whole_units() =>
        Assert.Equal(["6元", "648元"], new[] { "gems_80", "gems_500" }.Select(sku => Shop.GetIAPWithSKU(sku)!.GetFormattedPriceString(Now)));

    private static Product Gems(uint amount) =>
        new() { Id = $"gems_{amount}", Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = amount } }, BuyInfo = new BuyInfo { Type = "sku", Info = $"gems_{amount}" } };

    private static DataOffer Offer(string id, float priority = 0, string platform = "") => new()
    {
        Priority = priority,
        Platform = platform,
        Product = new Product { Id = id, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 1 } }, BuyInfo = new BuyInfo { Type = "hard", Price = 1 } },
    };

    private DataOfferBundle Bundle(params DataOffer[] offers) => new() { Expiration = (ulong)(Now + Hour), Offers = { offers } };

    private void Receive(string kind, params DataOffer[] offers) => Shop.UpdateCache(new DataOfferBundles { OfferBundles = { [kind] = Bundle(offers) } });
}
