/*
 * Checks special offers, packs for missing currency and what happens when time, payment and server
 * answers overlap. Tests put bundles into the account, open a popup or ask CurrencyOffers to cover
 * a price, then move the game clock with Wait. Cover returns a task that ends when the player has
 * enough or gives up, so it is started first, the popup is handled, and the task is awaited last.
 * A TaskCompletionSource holds back a server answer to test the time in between.
 */
using Game.Account.Connection;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame.Shop;
using Game.Platform.Reporting;
using Game.Platform.Tests.RemoteSettings;
using Game.Screens.Help;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Shop;

public sealed class OfferTests : ScreenTest
{
    /// <summary>
    /// Read from the game clock at each use, so expiry times keep pace with Wait. The result is in
    /// whole seconds since 1970, as the bundles and subscriptions expect.
    /// </summary>
    private long Now => new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();

    [Fact]
    public void Who_closes_an_offer_that_comes_once_is_asked_whether_he_is_sure()
    {
        var popup = Open<SpecialOfferPopupViewController>(Account, Offer(SpecialOfferKind.Contextual, seconds: 3600));
        // The offer has an hour left, yet no clock is shown for the contextual kind.
        Assert.Empty(Runtime.Scenes.FindAll<OfferClock>());
        GoBack();
        On<GenericPopupViewController>();
        Tap("Back to the offer");
        On<SpecialOfferPopupViewController>();

        GoBack();
        Tap("Let it go");
        Assert.False(popup.ViewSceneObject.Exists());
        Assert.False(popup.IsBought);
    }

    [Fact]
    public async Task Nobody_is_asked_for_gems_to_pay_for_fewer_gems()
    {
        var shop = Open<ShopViewController>(Account);
        // The product costs a million gold and brings 25 gems. Offering to pay the missing gold
        // with gems would be absurd, so the shop must stay on top with a plain notice and the
        // result must be false.
        var gems = new ShopProduct(Account, new Product { Id = "gems", Rewards = { ShopSamples.Make(RewardCategory.Currency, "hard", 25) }, BuyInfo = new BuyInfo { Type = "soft", Price = 1_000_000 } }, ShopSections.DailyOffers);
        var isCovered = Runtime.Get<CurrencyOffers>().Cover(gems, "shop");
        Wait(0.5);
        Assert.Same(shop, Top);
        Assert.Contains("Not enough gold", Texts);
        Assert.False(await isCovered);
    }

    /// <param name="discounted">The chest on which the player has a discount before buying gems; afterwards it is the one that he wants.</param>
    /// <param name="seconds">The time until the discount ends.</param>
    [Theory]
    [InlineData("chest_3", 60, true)]
    [InlineData("chest_3", 5, false)]
    [InlineData("", 60, true)]
    public async Task Nobody_pays_more_because_a_discount_changed_while_he_bought_gems(string discounted, int seconds, bool isCovered)
    {
        // The rows differ in what the price does in the meantime. With 60 seconds the discount
        // holds throughout; with 5 it has run out after the wait of 6, so the chest is dearer and
        // the purchase is not covered. With no discount at first, the price can just fall, which
        // is fine.
        var subscription = new Subscription { IsFeatureActive = true, DiscountedChest = discounted, ExpiresAt = (ulong)(Now + seconds) };
        Account.Subscription.Replace(subscription);
        Open<ShopViewController>(Account);
        var chest = new ShopProduct(Account, new Product { Id = "chest", Rewards = { ShopSamples.Make(RewardCategory.Chest, "chest_3", 1) }, BuyInfo = new BuyInfo { Type = "hard", Price = 100 } }, ShopSections.Chests);
        var covering = Runtime.Get<CurrencyOffers>().Cover(chest, "shop");
        Wait(6);
        On<OfferCurrencyPopupViewController>();
        // A copy with the discounted chest set to chest_3 takes the place of the old subscription
        // while the popup is open. The expiry time stays the same, so an expired discount is not
        // revived.
        Account.Subscription.Replace(new Subscription(subscription) { DiscountedChest = "chest_3" });
        // 500 gems are more than the price of 100, so a false result can come from the changed
        // price but not from a lack of gems.
        Account.Wallet.EarnGems(500);
        GoBack();
        Assert.Equal(isCovered, await covering);
    }

    [Theory]
    [InlineData(SpecialOfferKind.Scheduled)]
    [InlineData(SpecialOfferKind.Contextual)]
    public void An_offer_goes_when_its_time_is_up(SpecialOfferKind kind)
    {
        var popup = Open<SpecialOfferPopupViewController>(Account, Offer(kind, seconds: 5));
        Wait(6);
        Assert.False(popup.ViewSceneObject.Exists());
    }

    [Fact]
    public void An_offer_that_ends_while_the_player_pays_goes_when_he_has_not()
    {
        var answer = new TaskCompletionSource<IMessage>();
        var offer = Offer(SpecialOfferKind.Scheduled, seconds: 5);
        // The purchase stays unanswered until the test sets the result, which keeps the payment
        // open beyond the end of the offer.
        Answer("metagame.offerHandler.purchaseOffer", answer.Task);
        Account.Wallet.EarnGems(100);
        var popup = Open<SpecialOfferPopupViewController>(Account, offer);
        Find<PriceButton>("40").Click();
        Wait(6);
        // The offer ended after 5 seconds, but the popup must wait for the payment. It closes once
        // the refusal arrives, and then counts as not bought.
        Assert.True(popup.ViewSceneObject.Exists());

        answer.SetException(new RequestException(QuenzaCodes.PreconditionFailed));
        Wait(1);
        Assert.False(popup.ViewSceneObject.Exists());
        Assert.False(popup.IsBought);
    }

    [Fact]
    public void An_offer_can_be_bought_on_the_spot_once()
    {
        var reports = new RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        Account.Wallet.EarnGems(100);
        var popup = Open<SpecialOfferPopupViewController>(Account, Offer(SpecialOfferKind.Scheduled, seconds: 3600));
        var button = Find<PriceButton>("40");
        button.Click();
        // The second click comes before any time passes. One purchase leaves 100 - 40 = 60 gems
        // and brings 900 gold; two would leave 20 gems.
        button.Click();
        Wait(1);

        Assert.Equal((60, 900), (Account.Wallet.Gems, Account.Wallet.Gold));
        Assert.True(popup.IsBought);
        Assert.False(popup.ViewSceneObject.Exists());
        // Events outside this list are ignored. The first two are in it so that the comparison
        // fails if they are reported for a popup purchase.
        string[] sales = ["AttemptBuyAction", "BuyAction", "BuyFromPopupAction", "OfferBuy"];
        Assert.Equal(["BuyFromPopupAction", "OfferBuy"], reports.Events.Select(static told => told.Split(' ')[0]).Where(sales.Contains));
    }

    [Theory]
    [InlineData(120, "250 430")]
    [InlineData(700, "1000 1950")]
    [InlineData(9000, "5200")]
    public void Packs_cover_what_is_missing_and_each_is_there_once(int gems, string expected)
    {
        // Packs smaller than the missing amount are left out: 120 gems start at 250, 700 start at
        // 1000. No pack reaches 9000, so the largest, 5200, is shown, and just once.
        var popup = Open<OfferCurrencyPopupViewController>(Account, new MissingCurrency("test", new ShopCurrency(0, gems)));
        Assert.Equal(expected, string.Join(' ', popup.Packs.Select(static pack => pack.Amount)));
    }

    [Fact]
    public void The_best_pack_of_the_server_stands_in_the_middle()
    {
        _ = Account;
        // The values are 1, 2 and 1.5, so the pack of 250 gems is the best. It has to be in the
        // middle and be the one marked.
        Answer("metagame.offerHandler.getPublicOfferBundles", _ => new DataOfferBundle { Expiration = (ulong)(Now + 60), Offers = { Sell(1, 80), Sell(2, 250), Sell(1.5f, 160) } });
        var popup = Open<RoogOfferPopupViewController>(Account, new MissingCurrency("test", new ShopCurrency(0, 100)));
        Assert.Equal([80, 250, 160], popup.Packs.Select(static pack => pack.Amount));
        Assert.Equal([false, true, false], popup.Packs.Select(static pack => pack.IsBest));

        static DataOffer Sell(float value, uint gems) => new()
        {
            Value = value,
            Product = new Product { Id = $"{gems}", Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = gems } }, BuyInfo = new BuyInfo { Type = "sku", Info = "thicket.gems_small" } },
        };
    }

    [Fact]
    public void Gems_turn_into_gold_again_before_the_server_has_answered()
    {
        // This task never completes, so the gold must be in the wallet before the server says
        // anything.
        Answer("metagame.playerHandler.exchangeGems", new TaskCompletionSource<IMessage>().Task);
        Account.Wallet.EarnGems(1000);
        foreach (var price in (int[])[500, 700])
        {
            Open<OfferCurrencyPopupViewController>(Account, new MissingCurrency("test", new ShopCurrency(price)));
            Tap("pay");
            Assert.Equal(price, Account.Wallet.Gold);
            // Spending the gold brings the wallet back to zero, so the second round can expect
            // exactly 700. It also shows that an exchange still waiting for its answer does not
            // block the next one.
            Account.Wallet.SpendGold(price);
        }
    }

    [Fact]
    public async Task Who_lacks_energy_for_an_event_can_buy_some_where_there_is_any()
    {
        Open<HowDoesItWorkPopupViewController>();
        var offers = Runtime.Get<CurrencyOffers>();
        Account.Events.Data.Events.Add(new Event { Id = "derby", Type = "event_single", EndsAt = (ulong)Now + 3600, EventEnergy = new EventEnergyConfig { EnergyCost = 2, AutoRefillLimit = 10 } });
        Account.Events.Touch();
        // The event costs 2 energy and the player has 1. With no pack on sale, the first call can
        // only report the lack and return false.
        Account.Player.Data.EventEnergy = new EventEnergy { CurrentEvent = "derby", Amount = 1 };
        Account.Player.Touch();
        Assert.False(await offers.CoverEnergy("test"));
        Wait(0.1);
        See("You need more energy for this event");

        var pack = new Product { Id = "energy", Rewards = { new Reward { Category = RewardCategory.Energy, Type = "energy", Amount = 30 } }, BuyInfo = new BuyInfo { Type = "sku", Info = "thicket.energy_small" } };
        OfferRules.Set(Account, OfferBundles.Event, new DataOfferBundle { Expiration = (ulong)Now + 3600, Offers = { new DataOffer { Section = "events", Type = OfferTypes.Event, Product = pack } } });
        // The store hands out the receipt "good", and the second function plays the server that
        // validates it at once.
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("good"), receipt =>
        {
            Hear(IShop.ReceiptValidated, new DefaultAnswer { Code = receipt });
            return Task.CompletedTask;
        }));
        var covering = offers.CoverEnergy("test");
        Wait(0.6);
        Tap("6元");
        Wait(1);
        Assert.True(await covering);
        // The 30 of the pack are added to the 1 that was left.
        Assert.Equal(31u, Account.Player.Data.EventEnergy.Amount);
    }

    [Fact]
    public async Task An_offer_of_gems_closes_although_the_account_was_reloaded_while_the_player_paid()
    {
        Open<HowDoesItWorkPopupViewController>();
        _ = Account;
        const string route = "metagame.accountHandler.getSections";
        var reload = new TaskCompletionSource<IMessage>();
        Answer(route, _ => Store(gems: 0));
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("good"), async receipt =>
        {
            // The account is declared outdated before the receipt is confirmed, so a reload and a
            // payment overlap. After the delay the route is switched to a held answer, which keeps
            // the next reload open.
            Hear(ILogin.Outdated, new DefaultAnswer());
            await GameTask.Delay(0.2f);
            Answer(route, reload.Task);
            Hear(IShop.ReceiptValidated, new DefaultAnswer { Code = receipt });
        }));
        var covering = Runtime.Get<CurrencyOffers>().Cover("test", new ShopCurrency(0, 20));
        Wait(0.6);
        Tap("6元");
        Wait(1);
        // The popup stays while the reload is pending. When the account arrives with 80 gems, the
        // 20 that were missing are covered and the task ends.
        On<OfferCurrencyPopupViewController>();
        reload.SetResult(Store(gems: 80));
        Wait(1);
        Assert.True(covering.IsCompleted);
        Assert.True(await covering);

        // Copies the player's current data with another number of gems and packs it as the server
        // does, under the name of its message type.
        AccountSections Store(int gems) => new() { Sections = { [nameof(DataPlayer)] = new DataPlayer(Account.Player.Data) { Gems = gems }.ToByteString() } };
    }

    /// <summary>
    /// Puts a single offer of 900 gold for 40 gems into the scheduled bundle and wraps it in the
    /// given kind. The bundle is scheduled for both kinds; the kind affects just how the popup
    /// behaves. Calling it again replaces the bundle.
    /// </summary>
    private SpecialOffer Offer(SpecialOfferKind kind, int seconds)
    {
        var offer = new DataOffer
        {
            TitleKey = "scheduled_generic_offer",
            Product = new Product { Id = "offer", Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 900 } }, BuyInfo = new BuyInfo { Type = "hard", Price = 40 } },
        };
        OfferRules.Set(Account, OfferBundles.Scheduled, new DataOfferBundle { Expiration = (ulong)(Now + seconds), Offers = { offer } });
        return new SpecialOffer(kind, Runtime.Get<MetagameShopCache>().ScheduledOffers[0]);
    }
}
