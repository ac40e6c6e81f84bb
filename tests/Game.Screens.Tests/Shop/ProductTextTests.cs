/*
 * Checks the texts that describe a product on offers, cards and confirmation popups. ShopSamples
 * builds the products, a popup or card is opened with them, and See looks for the expected words.
 * The texts depend on the kind and number of rewards, so the samples range from a single item to
 * bundles. Nothing is bought here.
 */
using Game.Account.Characters;
using Game.Account.Shop;
using Game.Screens.BattlePass;
using Game.Screens.Leagues;
using Game.Screens.Shop;
using Protos;

namespace Game.Screens.Tests.Shop;

/// <summary>What players can read about a product before they pay for it.</summary>
public sealed class ProductTextTests : ScreenTest
{
    private static Reward Item(uint amount) => new() { Category = RewardCategory.Item, Type = "bomb_fuel", Amount = amount, Rarity = 2 };

    /// <summary>
    /// Rows hold functions instead of products, so a product is built when its test runs and not
    /// while the rows are listed. The rows cover a weekly animal, an item with its effect in
    /// numbers, two mixed bundles and a skin.
    /// </summary>
    public static TheoryData<Func<ShopProduct>, string[]> Cards => new()
    {
        { static () => ShopSamples.Weekly("polarbear"), ["Polar bear", "Cold shoulder", "GOLD FOR FREE!"] },
        { static () => ShopSamples.Offer(Item(3)), ["Bomb fuel", "x3", "Where your bombs go off, the ground burns for 2.22s. Every 0.5s, the fire does 8.89% of the bomb's damage."] },
        { static () => ShopSamples.Offer(ShopSamples.Make(RewardCategory.Treats, "lion", 12), ShopSamples.Make(RewardCategory.Currency, "soft", 500)), ["x12", "x500"] },
        { static () => ShopSamples.Offer(ShopSamples.Make(RewardCategory.Character, "lion", 30), ShopSamples.Make(RewardCategory.Treats, "lion", 12)), ["x12", "x30"] },
        { static () => ShopSamples.Offer(new Reward { Category = RewardCategory.Skin, Type = "cat", Amount = 3, Rarity = 1 }), ["Full moons only", "• A look of its own\n• Its own effects\n• Its own moves"] },
    };

    /// <summary>
    /// Delegates cannot be serialized for test discovery, so the rows are read when the test runs.
    /// </summary>
    [Theory(DisableDiscoveryEnumeration = true)]
    [MemberData(nameof(Cards))]
    public void An_offer_says_what_it_brings(Func<ShopProduct> product, string[] texts)
    {
        _ = Account;
        // The popup takes an offer and not a product, so a sample without an offer would fail
        // here.
        Open<SpecialOfferPopupViewController>(Account, new SpecialOffer(SpecialOfferKind.Scheduled, product().Offer!));
        See(texts);
    }

    [Fact]
    public void The_numbers_of_the_animal_of_the_week_are_one_tap_away()
    {
        _ = Account;
        Open<SpecialOfferPopupViewController>(Account, new SpecialOffer(SpecialOfferKind.Scheduled, ShopSamples.Weekly("polarbear").Offer!));
        Runtime.Scenes.FindAll<CharInfoButton>().Single().Click();
        Wait(0.5);
        See("Not found yet", "Health", "4,800", "Spear");
    }

    [Fact]
    public void The_premium_pass_explains_itself_before_it_is_paid()
    {
        Account.Subscription.Replace(new Subscription { IsFeatureActive = true, AllowNewSubscribers = true });
        // Scrolls to the pass first, so that its card exists when it is looked up below.
        // Subscribers are allowed and the feature is on, without which there would be no pass to
        // sell.
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.PremiumPass)));
        See("7-day premium pass", "Swap missions, 1 free each day", "Extra daily mission: 80 points", "Cheaper chests");
        // Calls the card's info handler directly. Single also checks that just one card sells the
        // subscription.
        Runtime.Scenes.FindAll<ShopProductView>().Single(static card => card.Product is { IsSubscription: true }).OnInfo.Invoke();
        On<PremiumPassPopupViewController>();
        See("Privacy", "Terms");
    }

    [Fact]
    public void A_question_names_everything_that_is_bought()
    {
        Open<ShopConfirmationPopupViewController>(Account, ShopSamples.Weekly("polarbear"));
        See("Unlock Polar bear", "Polar bear", "Gold", "Gold for free!");

        // With several equal rewards there is no main one to unlock, so the title is general and
        // the list below names the three.
        Open<ShopConfirmationPopupViewController>(Account, ShopSamples.Offer(ShopSamples.Make(RewardCategory.Chest, "chest_4", 1), ShopSamples.Make(RewardCategory.Character, "lion", 20), ShopSamples.Make(RewardCategory.Currency, "hard", 250)));
        See("Get all of this", "Emerald chest", "Lion", "Gems");
    }

    [Fact]
    public void A_new_item_is_described_before_it_is_bought()
    {
        Open<ShopTokenConfirmationPopupViewController>(Account, ShopSamples.Deal(Item(3)));
        See("Unlock Bomb fuel", "+3", "Where your bombs go off, the ground burns for 2.22s. Every 0.5s, the fire does 8.89% of the bomb's damage.");
    }

    [Fact]
    public void Packs_for_missing_gems_show_the_tickets_for_the_clan()
    {
        Open<OfferCurrencyPopupViewController>(Account, new MissingCurrency("test", new ShopCurrency(0, 700)));
        // 700 missing gems lead to the packs of 1,000 and 1,950, and each shows its own number of
        // tickets.
        See("1,000", "+20", "1,950", "+40");
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void The_price_of_a_deal_shines_if_the_animal_is_new(bool isOwned, bool shines)
    {
        // One token is enough to own the lion. It must be earned before the card gets its product,
        // since the highlight is read right afterwards.
        if (isOwned)
            CharacterRules.Earn(Account, "lion", 1);

        var card = Make<ShopProductView>();
        // The sample's data is wrapped again with this account and the daily section, so that the
        // card judges ownership by the account that was just changed.
        card.Product = new ShopProduct(Account, ShopSamples.Deal(ShopSamples.Make(RewardCategory.Character, "lion", 10)).ProductData, ShopSections.DailyOffers);
        Assert.Equal(shines, card.IsHighlighted);
    }
}
