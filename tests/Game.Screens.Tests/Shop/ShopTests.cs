/*
 * Checks the shop screen as a whole: the order of its sections, offers that come or run out while
 * it is open, purchases, real payments and deliveries that arrive late. Most tests call Furnish
 * for a standard account and stock, change a bundle with Add, open the shop and move time with
 * Wait. Hear plays messages from the server, and StandInPayments plays the store, with Settle
 * reporting what became of a receipt. Numbers such as 80, 100 and 15 are prices by which the tests
 * find buttons, so changing the stock in Furnish affects many of them.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Tutorials;
using Game.Metagame.Shop;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Tests.RemoteSettings;
using Game.Screens.BattlePass;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Shop;

public sealed class ShopTests : ScreenTest
{
    private const int Hour = 3600;

    /// <summary>
    /// Taken from the game clock, so that offers expire through Wait and not through real time.
    /// </summary>
    private long Now => new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();

    [Theory]
    [InlineData(false, false, "SpecialOffers PremiumPass DailyDeals Skins Crates Resources")]
    [InlineData(false, true, "SpecialOffers DailyDeals Skins Crates Resources PremiumPass")]
    [InlineData(true, true, "SpecialOffers Resources DailyDeals Crates Skins PremiumPass")]
    public void Sections_stand_in_the_order_for_the_player(bool isInEconomyGroupOne, bool isSubscriber, string expected)
    {
        Furnish();
        Account.AbTests.Data.Groups["economy_group_one"] = $"{isInEconomyGroupOne}";
        // Set after Furnish, which replaces the whole subscription. Zero is in the past, so the
        // player has no pass; an hour from now makes him a subscriber, and the pass moves to the
        // end.
        Account.Subscription.Data.ExpiresAt = isSubscriber ? (ulong)(Now + Hour) : 0;
        var shop = Open<ShopViewController>(Account);

        // A section can fill several columns, and Distinct keeps the first of each. Comparing this
        // with the tabs shows that buttons and shelf agree on the order.
        Assert.Equal(expected, string.Join(' ', shop.Columns.Select(static column => column.Section).Distinct()));
        Assert.Equal(expected, string.Join(' ', shop.Tabs.Select(static tab => tab.Type)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_button_moves_under_a_finger_because_offers_come_late(bool isAnswered)
    {
        var answer = new TaskCompletionSource<IMessage>();
        Furnish();
        Answer("metagame.offerHandler.getOfferBundle", answer.Task);
        var shop = Open<ShopViewController>(Account);
        // Nothing is shown while the offers are awaited, because a section added later would push
        // the others aside.
        Assert.Empty(shop.Tabs);
        if (isAnswered)
            answer.SetResult(new DefaultAnswer());

        // Without an answer, the shop shows the products that are always sold after some seconds.
        Wait(isAnswered ? 0.5 : 3);
        Assert.Equal(6, shop.Tabs.Count);
        Assert.NotEmpty(shop.Shelf);
    }

    /// <param name="hasServerSpoken">Whether the server has sent its offers before the next visit, which then does not wait for them.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Offers_that_come_after_all_leave_everything_in_its_place_until_the_next_visit(bool hasServerSpoken)
    {
        Furnish();
        // An empty daily bundle removes the deals, skin and new animal of Furnish, so that these
        // sections can turn up late.
        Add(OfferBundles.Daily, Hour);
        Open<MainMenuController>(Account);
        Answer("metagame.offerHandler.getOfferBundle", new TaskCompletionSource<IMessage>().Task);
        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        // The request never gets an answer. Four seconds are more than the shop waits, so it is
        // open with the stock it had.
        Wait(4);
        var shop = On<ShopViewController>();
        ShopSectionType[] before = [.. shop.Tabs.Select(static tab => tab.Type)];
        var (first, tab) = (PlaceOf("15"), Find<RectTransform>("Gems and gold").Position.Y);

        Add(OfferBundles.League, Hour, Sell("league_4", "hard", 50, Make(RewardCategory.Currency, "soft", 900)));
        var skin = Sell("skin_offer", "hard", 100, Make(RewardCategory.Skin, "penguin", 1));
        skin.Section = ShopSections.Skin;
        Add(OfferBundles.Daily, Hour, skin);
        Wait(1);
        // The late sections go to the end, against their usual order, so that nothing already on
        // screen moves.
        Assert.Equal([.. before, ShopSectionType.SpecialOffers, ShopSectionType.Skins], shop.Tabs.Select(static tab => tab.Type));
        Assert.Equal((first, tab), (PlaceOf("15"), Find<RectTransform>("Gems and gold").Position.Y));

        // Sends the current offers back as if they came from the server. The next visit then has
        // no reason to wait and is ready after half a second instead of four.
        if (hasServerSpoken)
            Hear(IOffers.Received, OfferRules.GetAssigned(Account));

        GoBack();
        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(hasServerSpoken ? 0.5 : 4);
        // The next visit sorts afresh: the special offers move to the front, and the shelf starts
        // there.
        Assert.Equal((ShopSectionType.SpecialOffers, ShopSectionType.SpecialOffers), (shop.Tabs[0].Type, shop.CurrentSection));
        Assert.Equal(0, Find<List>("shelf").Scroller.ScrollPosition);

        // A more urgent offer is added before it.
        first = PlaceOf("900");
        // It ends in half an hour, before the league offer, and so belongs to its left. The
        // visible card must still stay where it is, which is why the new one is found only after
        // scrolling back to the start.
        Add(OfferBundles.Huge, Hour / 2, Sell("huge_4", "hard", 50, Make(RewardCategory.Currency, "soft", 700)));
        Wait(1);
        Assert.Equal(first, PlaceOf("900"), 1f);
        Find<List>("shelf").Scroller.ScrollPosition = 0;
        Wait(0.1);
        Assert.True(PlaceOf("700") < PlaceOf("900"));
    }

    [Fact]
    public void An_offer_that_runs_out_leaves_and_the_rest_closes_up()
    {
        Furnish();
        Add(OfferBundles.League, 20, Sell("league_4", "hard", 50, Make(RewardCategory.Currency, "soft", 900)));
        var shop = Open<ShopViewController>(Account);
        See("900");
        var columns = shop.Columns.Count;

        Wait(21);

        Assert.DoesNotContain("900", Texts);
        // The expired offer filled one column, and no gap may remain.
        Assert.Equal(columns - 1, shop.Columns.Count);
    }

    [Fact]
    public void The_deals_of_a_day_keep_their_place_until_the_next_ones_come()
    {
        Furnish();
        Add(OfferBundles.Daily, 10, Sell("tokens", "soft", 80, Make(RewardCategory.Character, "cat", 25)));
        var shop = Open<ShopViewController>(Account);
        var (tabs, place) = (Types(), PlaceOf("+25"));
        Assert.True(CanTap("80"));

        var requests = 0;
        // Set after the shop has opened, so that requests counts just those sent because the deals
        // ran out.
        Answer("metagame.offerHandler.getOfferBundle", _ =>
        {
            requests++;
            return new DefaultAnswer();
        });
        Wait(11);
        // After the end of the deals, the old card keeps its place but cannot be bought, and the
        // shop asks for new ones once, not repeatedly.
        Assert.Equal((tabs, place, 1), (Types(), PlaceOf("+25"), requests));
        Assert.False(CanTap("+25"));

        Add(OfferBundles.Daily, Hour, Sell("tokens", "soft", 90, Make(RewardCategory.Character, "cat", 30)));
        Wait(1);
        // The next deal takes over the place of the old one, so no tab or card moves.
        Assert.Equal((tabs, place), (Types(), PlaceOf("+30")));
        Assert.True(CanTap("90"));

        string Types() => string.Join(' ', shop.Tabs.Select(static tab => tab.Type));
    }

    [Theory]
    [InlineData(1, "Get Treats")]
    [InlineData(0, "Unlock Lion")]
    public void Treats_promise_an_animal_only_if_they_are_enough(int missing, string title)
    {
        var needed = Account.Config.CharacterConfig.GetAmountOfTreatsToUnlock("lion");
        // Exactly the needed number unlocks the lion; one less is merely a pack of treats, and the
        // title must not promise more.
        Open<ShopTreatsConfirmationPopupViewController>(ShopSamples.Offer(ShopSamples.Make(RewardCategory.Treats, "lion", (uint)(needed - missing))));
        See(title);
    }

    [Fact]
    public void The_shop_opens_where_it_was_asked_to_and_stays_there_while_offers_come_and_go()
    {
        Furnish();
        var shop = Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Resources)));
        var place = PlaceOf("80");
        Assert.Equal(ShopSectionType.Resources, shop.CurrentSection);

        // The special offer is added to the left of what the player is looking at. The scroll
        // position has to make up for it, up to a tolerance of 1.
        Add(OfferBundles.League, Hour, Sell("league_4", "hard", 50, Make(RewardCategory.Currency, "soft", 900)));
        Wait(1);
        Assert.Equal(place, PlaceOf("80"), 1f);
        Assert.Equal(ShopSectionType.Resources, shop.CurrentSection);

        // Without offers, the call empties the league bundle, so the section goes again.
        Add(OfferBundles.League, Hour);
        Wait(1);
        Assert.Equal(place, PlaceOf("80"), 1f);
    }

    [Fact]
    public void The_first_button_is_lit_also_when_offers_come_while_the_shop_waits_for_them()
    {
        Furnish();
        Add(OfferBundles.Daily, Hour);
        Open<MainMenuController>(Account);
        Answer("metagame.offerHandler.getOfferBundle", new TaskCompletionSource<IMessage>().Task);
        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(1);
        // The offer arrives after one second, while the shop is still waiting. The new section in
        // front must become the current one when the tabs appear.
        Add(OfferBundles.League, Hour, Sell("league_4", "hard", 50, Make(RewardCategory.Currency, "soft", 900)));
        Wait(3);
        var shop = On<ShopViewController>();
        Assert.Equal((ShopSectionType.SpecialOffers, ShopSectionType.SpecialOffers), (shop.Tabs[0].Type, shop.CurrentSection));
    }

    /// <param name="isThere">Whether the section exists. Otherwise its offers arrive after the shop has stopped waiting.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_way_to_a_section_waits_for_late_offers_and_leads_nowhere_on_the_next_visit(bool isThere)
    {
        Furnish();
        // There are no event offers at first, so this section is missing and the shop has to fall
        // back to its start.
        var wanted = isThere ? ShopSectionType.Resources : ShopSectionType.Events;
        Open<MainMenuController>(Account);
        var answer = new TaskCompletionSource<IMessage>();
        Answer("metagame.offerHandler.getOfferBundle", answer.Task);
        Runtime.Get<Screens>().Open<ShopViewController>(setup: shop => shop.ScrollToSection(wanted)).Forget();
        Wait(4);
        var shop = On<ShopViewController>();
        Assert.Equal(isThere ? wanted : ShopSectionType.SpecialOffers, shop.CurrentSection);
        Assert.Equal(isThere, Find<List>("shelf").Scroller.ScrollPosition > 0);
        var energy = Sell("energy", "hard", 50, Make(RewardCategory.Currency, "soft", 900));
        // The wanted section now exists, but the wish was for the last visit. The next one must
        // begin at the start and not jump to it.
        Add(OfferBundles.Event, Hour, energy);
        Wait(1);
        GoBack();

        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(4);
        Assert.Equal(ShopSectionType.SpecialOffers, shop.CurrentSection);
        Assert.Equal(0, Find<List>("shelf").Scroller.ScrollPosition);
    }

    [Fact]
    public void Buttons_lead_to_sections_and_follow_whoever_scrolls()
    {
        Furnish();
        var shop = Open<ShopViewController>(Account);
        Assert.Equal(ShopSectionType.SpecialOffers, shop.CurrentSection);

        Tap("Gems and gold");
        // Scrolling to the section is animated, so the check needs the wait.
        Wait(2);
        Assert.Equal(ShopSectionType.Resources, shop.CurrentSection);
        See("5,200");

        Find<List>("shelf").Scroller.ScrollPosition = 0;
        Wait(0.1);
        Assert.NotEqual(ShopSectionType.Resources, shop.CurrentSection);
    }

    [Fact]
    public void Each_visit_begins_at_the_first_section()
    {
        Furnish();
        Open<MainMenuController>(Account);
        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(1);
        // The position is remembered and compared instead of assumed to be zero.
        var start = Find<List>("shelf").Scroller.ScrollPosition;
        Tap("Gems and gold");
        Wait(2);
        GoBack();

        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(1);
        Assert.Equal(start, Find<List>("shelf").Scroller.ScrollPosition, 1f);
        Assert.Equal(ShopSectionType.SpecialOffers, On<ShopViewController>().CurrentSection);
    }

    [Fact]
    public void Whoever_leaves_before_the_shelves_are_full_finds_them_full_the_next_time()
    {
        Furnish();
        Open<MainMenuController>(Account);
        // Leaves the shop after 1 to 12 frames, which interrupts the filling of the shelves at a
        // different point each time. The largest gem pack must still be there in the end.
        for (var frames = 1; frames <= 12; frames++)
        {
            Runtime.Get<Screens>().Open<ShopViewController>().Forget();
            Wait(frames / 60.0);
            GoBack();
        }

        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(1);
        Tap("Gems and gold");
        Wait(2);
        See("5,200");
    }

    [Fact]
    public void Two_quick_taps_buy_one_deal_which_then_costs_more()
    {
        Furnish();
        Open<ShopViewController>(Account);
        var gold = Account.Wallet.Gold;
        var deal = Find<Button>("80");
        deal.Click();
        // The second click comes before the question has opened. Just one question may appear, and
        // one purchase may follow.
        deal.Click();
        Wait(1);

        On<ShopTokenConfirmationPopupViewController>();
        See("3 left");
        Tap("80");
        WaitFor<RewardViewController>();
        Assert.Equal(gold - 80, Account.Wallet.Gold);
        Leave();

        // Each purchase of this deal makes the next one dearer; after the first, 80 has become
        // 160.
        See("160");
    }

    [Theory]
    [InlineData("80", "shopTokenPurchaseConfirmation", "OpenBuyConfirmationPopup AttemptBuyAction PurchaseStarted PurchaseSuccess BuyAction")]
    [InlineData("100", "shopSkinPurchaseConfirmation", "OpenBuyConfirmationPopup CloseBuyConfirmationPopup AttemptBuyAction PurchaseStarted PurchaseSuccess BuyAction")]
    [InlineData("15", "shopView", "AttemptBuyAction PurchaseStarted PurchaseSuccess BuyAction")]
    public void A_purchase_is_reported_from_the_question_to_its_end(string price, string place, string road)
    {
        Furnish();
        var reports = new RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        // Picks the section by the price, since a card must be on the visible part of the shelf to
        // be tapped.
        Open<ShopViewController>(Account, (Action<ShopViewController>)(shop => shop.ScrollToSection(price switch
        {
            "80" => ShopSectionType.DailyDeals,
            "100" => ShopSectionType.Skins,
            _ => ShopSectionType.Crates,
        })));
        Tap(price);
        // The first tap opens the question or the view of the chest, and the second, on the button
        // with the same price there, pays. The chest view is no confirmation popup, so the row for
        // 15 has no such event.
        Tap(price);
        Wait(1);

        // Keeps just the events of a purchase. OpenNotEnoughCurrencyPopup is in the list although
        // no row expects it, so that it would be noticed.
        string[] names = ["OpenBuyConfirmationPopup", "CloseBuyConfirmationPopup", "OpenNotEnoughCurrencyPopup", "AttemptBuyAction", "PurchaseStarted", "PurchaseSuccess", "BuyAction"];
        Assert.Equal(road, string.Join(' ', reports.Events.Select(static told => told.Split(' ')[0]).Where(names.Contains)));
        Assert.Contains(place, reports.Events.Single(static told => told.StartsWith("AttemptBuyAction", StringComparison.Ordinal)).Split(' '));
    }

    [Fact]
    public void Who_has_too_little_gold_can_pay_with_gems()
    {
        Furnish();
        // Leaves 30 gold. The deal costs 80, so 50 are missing, and after the exchange and the
        // purchase nothing is left.
        Account.Wallet.SpendGold(Account.Wallet.Gold - 30);
        Open<ShopViewController>(Account);

        Tap("80");
        Tap("80");
        On<OfferCurrencyPopupViewController>();
        See("Not enough gold", "50");
        var gems = Account.Wallet.Gems;
        Click("pay");
        WaitFor<RewardViewController>();

        Assert.Equal(0, Account.Wallet.Gold);
        Assert.True(Account.Wallet.Gems < gems);
    }

    [Fact]
    public void A_deal_that_ends_while_the_player_thinks_costs_him_nothing()
    {
        Furnish();
        Open<ShopViewController>(Account);
        var gold = Account.Wallet.Gold;
        Tap("80");
        // The new deal has the same id and price but contains another animal. The player agreed to
        // the old one, so his second tap must buy neither.
        Add(OfferBundles.Daily, 9 * Hour, Sell("tokens", "soft", 80, Make(RewardCategory.Character, "lion", 10)));
        Tap("80");

        On<ShopViewController>();
        Assert.Equal(gold, Account.Wallet.Gold);
        See("The purchase didn't work");
    }

    [Fact]
    public void Nobody_is_asked_any_longer_than_the_deals_of_the_day_last()
    {
        Furnish();
        Add(OfferBundles.Daily, 10, Sell("tokens", "soft", 80, Make(RewardCategory.Character, "lion", 10)));
        Open<ShopViewController>(Account);
        Tap("80");
        On<ShopTokenConfirmationPopupViewController>();
        // The question closes by itself when the deals end after 10 seconds.
        Wait(10);
        On<ShopViewController>();
    }

    [Fact]
    public void Who_leaves_the_question_buys_nothing()
    {
        Furnish();
        Open<ShopViewController>(Account);
        var gold = Account.Wallet.Gold;
        Tap("80");
        GoBack();
        On<ShopViewController>();
        Assert.Equal(gold, Account.Wallet.Gold);
        // Declining must leave the deal usable, so the question has to open again.
        Tap("80");
        On<ShopTokenConfirmationPopupViewController>();
    }

    [Fact]
    public void Chests_tell_what_is_in_them_before_they_are_bought()
    {
        Furnish();
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Crates)));
        var gems = Account.Wallet.Gems;

        // The first tap on a chest shows its contents at no cost. The second one, in that view,
        // buys it.
        Tap("15");
        On<ChestPopupViewController>();
        GoBack();
        Assert.Equal(gems, Account.Wallet.Gems);

        Tap("15");
        Tap("15");
        WaitFor<RewardViewController>();
        Assert.Equal(gems - 15, Account.Wallet.Gems);
        Assert.Single(Account.Chests.Data.ShopChests);
    }

    [Theory]
    [InlineData(PaymentCourse.Paid, 80)]
    [InlineData(PaymentCourse.PaidLate, 80)]
    [InlineData(PaymentCourse.Cancelled, 0)]
    [InlineData(PaymentCourse.Disputed, 0)]
    public void Gems_fly_to_the_wallet_once_they_are_paid(PaymentCourse course, int bought)
    {
        Furnish();
        // Prices of orders are in hundredths, so 600 belongs to the button "6元". An order for any
        // other product would get "bad", which Settle reports as invalid, and the gems would not
        // come.
        Runtime.Set<IPayments>(new StandInPayments(static order => Task.FromResult(order.Price == 600 ? "good" : "bad"), Settle) { Course = course });
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Resources)));
        var gems = Account.Wallet.Gems;

        Tap("6元");
        // Applies just to the cancelled row, as the condition is false for the others.
        Assert.False(course == PaymentCourse.Cancelled && Texts.Contains("The purchase didn't work"), "Changing one's mind is no failure.");
        Wait(8);

        On<ShopViewController>();
        Assert.Equal(gems + bought, Account.Wallet.Gems);
        See($"{gems + bought}");
        // Only a disputed payment counts as failed. The notice may have disappeared after eight
        // seconds, so an entry in the log is accepted as well.
        Assert.Equal(course == PaymentCourse.Disputed, Texts.Contains("The purchase didn't work") || Logged.Any(static entry => entry.Text.StartsWith("PurchaseFailed", StringComparison.Ordinal)));
        Logged.Clear();
        Assert.True(CanTap("6元"));
    }

    [Theory]
    [InlineData("bundle", 80)]
    [InlineData("gems", 250)]
    public void Whoever_buys_gems_may_choose_a_premium_pass_with_them(string choice, int bought)
    {
        Furnish();
        Account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { SubscriptionBundle = true });
        // The request for the subscription fails, and the gems that were paid for must arrive all
        // the same.
        Answer("metagame.subscriptionHandler.getPlayerSubscription", static _ => throw new RequestException(QuenzaCodes.Timeout));
        Runtime.Set<IPayments>(new StandInPayments(static order => Task.FromResult(order.Price == 1800 ? "good" : "bad"), Settle));
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Resources)));
        var gems = Account.Wallet.Gems;

        Tap("18元");
        On<PremiumPassBundlePopupViewController>();
        // Going back from the choice cancels the purchase, so the gems are unchanged and the same
        // pack can be tapped again.
        GoBack();
        Wait(1);
        Assert.Equal(gems, Account.Wallet.Gems);

        Tap("18元");
        // Both choices cost 18元: the bundle brings 80 gems with the pass, the other one 250 gems
        // without it.
        Tap(choice);
        Tap("buy");
        Wait(8);
        Assert.Equal(gems + bought, Account.Wallet.Gems);
    }

    [Fact]
    public void A_payment_of_which_nothing_is_heard_holds_nobody_up()
    {
        Furnish();
        // The store succeeds, but its second function tells the game nothing, so the receipt stays
        // open until Hear confirms it.
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("good"), static _ => Task.CompletedTask));
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Resources)));
        var gems = Account.Wallet.Gems;

        Tap("6元");
        // Other purchases are locked at first. They are free again after about ten seconds, with a
        // notice that the payment is on its way.
        Assert.False(CanTap("18元"));
        Wait(10);
        Wait(1);
        Assert.True(CanTap("18元"));

        See(Localize("payment_on_its_way"));
        // The late confirmation removes the notice and still brings the 80 gems.
        Hear(IShop.ReceiptValidated, new DefaultAnswer { Code = "good" });
        Wait(0.5);
        Assert.DoesNotContain(Localize("payment_on_its_way"), Texts);
        Wait(3.5);
        Assert.Equal(gems + 80, Account.Wallet.Gems);
    }

    [Fact]
    public void A_slow_store_holds_nobody_up_for_longer_than_ten_seconds()
    {
        Furnish();
        // Unlike a payment that is accepted and then not confirmed, this store never returns a
        // receipt. The buttons are still locked at 9 seconds and free at 10.5.
        Runtime.Set<IPayments>(new StandInPayments(static _ => new TaskCompletionSource<string>().Task, static _ => Task.CompletedTask));
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Resources)));
        Tap("6元");
        Wait(9);
        Assert.False(CanTap("18元"));
        Wait(1.5);
        Assert.True(CanTap("18元"));

        // The store takes no second payment yet. Players would think that the first one has failed.
        Wait(8);
        // The notice has gone by now, so the one seen after the next tap must be new.
        Assert.DoesNotContain(Localize("payment_on_its_way"), Texts);
        Tap("18元");
        See(Localize("payment_on_its_way"));
    }

    [Fact]
    public void A_free_offer_stays_taken_when_an_older_list_of_offers_comes()
    {
        Furnish();
        Answer("metagame.offerHandler.purchaseOffer", new TaskCompletionSource<IMessage>().Task);
        Add(OfferBundles.Daily, Hour, Sell("gift", "hard", 0, Make(RewardCategory.Currency, "soft", 15)));
        // The list is taken before the purchase and sent after it, like an answer that was already
        // on its way.
        var offers = OfferRules.GetAssigned(Account);
        Open<ShopViewController>(Account);
        Runtime.Get<MetagameShopClient>().Purchase("test", Runtime.Get<MetagameShopCache>().GetFreeItem()!).Forget();
        Hear(IOffers.Received, offers);
        Assert.True(Runtime.Get<MetagameShopCache>().GetFreeItem()!.IsSoldOut);

        // The player has seen everything that the badge at home counts.
        Assert.Equal(0, Runtime.Get<BadgeSystem>().GetBadgeNumber(BadgeType.StoreUnseenItems));
    }

    [Fact]
    public void Word_of_a_payment_that_was_lost_with_the_connection_comes_with_the_next()
    {
        Furnish();
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("good"), static _ => Task.CompletedTask));
        Open<ShopViewController>(Account, (Action<ShopViewController>)(static shop => shop.ScrollToSection(ShopSectionType.Resources)));
        var gems = Account.Wallet.Gems;
        Tap("6元");
        Wait(11);
        // The message carries the rewards themselves, as it also has to work when the game no
        // longer knows the payment. The code is the same as that of the open receipt, so the gems
        // must come once.
        Hear(IShop.Delivered, new PurchaseAnswer { Code = "good", Rewards = { Make(RewardCategory.Currency, "hard", 80) } });
        Wait(4);
        Assert.Equal(gems + 80, Account.Wallet.Gems);
        Assert.Empty(Runtime.Get<MetagameShopClient>().News);
    }

    [Fact]
    public void What_came_while_the_player_was_away_is_shown_to_him_at_home_once()
    {
        Furnish();
        TutorialRules.Set(Account, MetagameTutorialStepType.Complete);
        var confirmed = new List<string>();
        Answer("metagame.shopHandler.confirmDelivery", args =>
        {
            confirmed.Add(((DefaultArgs)args).Parameter);
            return new DefaultAnswer();
        });
        // Gets the client before the delivery is heard, as nothing in this method has asked for it
        // by then.
        _ = Runtime.Get<MetagameShopClient>();
        Hear(IShop.Delivered, new PurchaseAnswer { Code = "paid", Rewards = { Make(RewardCategory.Currency, "hard", 80) } });
        Open<MainMenuController>(Account);
        WaitFor<RewardViewController>();
        Wait(1);
        See("Gems", "x80");
        // The delivery is confirmed when the player has left the reward screen. If the game ended
        // before that, the server would not yet count it as received.
        Assert.Empty(confirmed);
        Leave();
        Wait(1);

        On<MainMenuController>();
        Assert.Equal(["paid"], confirmed);
        // This is the amount from Furnish, so showing the delivery does not add the 80 gems to the
        // wallet.
        Assert.Equal(350, Account.Wallet.Gems);
        // A repeated delivery is confirmed again, so that the server can stop sending it, but it
        // is not shown a second time.
        Hear(IShop.Delivered, new PurchaseAnswer { Code = "paid", Rewards = { Make(RewardCategory.Currency, "hard", 80) } });
        Assert.Equal(["paid", "paid"], confirmed);
        Assert.Empty(Runtime.Get<MetagameShopClient>().News);
    }

    [Fact]
    public void What_is_confirmed_during_a_match_is_shown_at_home()
    {
        Furnish();
        TutorialRules.Set(Account, MetagameTutorialStepType.Complete);
        PlayerPreferences.UnlockNewLeague(4);
        Account.Get<DataFeatureStatus>().Replace(new DataFeatureStatus { Clans = true, ClanPurchases = true });
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult("good"), static _ => Task.CompletedTask));
        var offer = Sell("league_4", "sku", 0, Make(RewardCategory.Character, "owl", 1), Make(RewardCategory.Currency, "hard", 80));
        offer.Product.BuyInfo.Info = "thicket.gems_small";
        Add(OfferBundles.League, Hour, offer);
        Open<ShopViewController>(Account);
        Tap("6元");
        Wait(11);

        Runtime.Get<SceneWireframe>().PresentGameplay(new MatchmakingViewController());
        Hear(IShop.ReceiptValidated, new DefaultAnswer { Code = "good" });
        // Lets two seconds of game time pass, and with Sleep at least half a second of real time,
        // so that work outside the game loop can finish too.
        for (var frames = 0; frames < 100; frames++)
        {
            Thread.Sleep(5);
            Wait(0.02);
        }

        On<MatchmakingViewController>();
        // The owl belongs to the player during the match already; just the reward screen waits
        // until he is home.
        Assert.True(CharacterRules.Has(Account, "owl"));
        Runtime.Get<SceneWireframe>().PresentMetagame(static () => new NavigationViewController(), static menus => menus.GoHome());
        WaitFor<RewardViewController>();
        See("Owl");
    }

    [Fact]
    public void Wild_taps_and_back_keys_never_lead_into_a_dead_end()
    {
        Furnish();
        Account.Wallet.EarnGold(9000);
        // The receipts are random and so not equal to "good", which means that Settle rejects
        // them. Hence PurchaseFailed is exempt from the check of the log at the end.
        Runtime.Set<IPayments>(new StandInPayments(static _ => Task.FromResult($"{Guid.NewGuid()}"), Settle));
        Answer("metagame.chestHandler.openShopChest", static args => new OpenChestAnswer { ChestId = ((OpenChestArgs)args).ChestId, Rewards = { Make(RewardCategory.Currency, "soft", 30) } });
        Open<ShopViewController>(Account);
        // The fixed seed gives the same taps in each run, so a failure can be repeated.
        var random = new RandomSource(5);
        for (var i = 0; i < 400; i++)
        {
            Return();
            // Takes just the buttons of the top screen that a player could press at this moment.
            var buttons = Top!.ViewSceneObject!.GetComponentsInChildren<Button>().Where(static button => button is { IsActiveAndEnabled: true, IsInteractable: true }).ToArray();
            // Goes back in about one of six rounds, and also when a screen has no button to press,
            // as during an animation.
            if (random.Next(6) == 0 || buttons.Length == 0)
                GoBack();
            else
                buttons[random.Next(buttons.Length)].Click();

            Wait(random.Next(4) * 0.2);
            // Now and then an offer of five seconds appears, so that things also expire under the
            // player's taps.
            if (random.Next(25) == 0)
                Add(OfferBundles.League, 5, Sell($"league_{i}", "hard", 10, Make(RewardCategory.Currency, "soft", 90)));
        }

        // Tries to get back to the shop by tapping through full-screen buttons and going back. If
        // 300 rounds do not lead there, the player is stuck and the check below fails.
        for (var i = 0; i < 300 && Top is not ShopViewController; i++)
        {
            Top!.ViewSceneObject!.GetComponentsInChildren<Button>().Where(static button => button.Name == "screen").ToList().ForEach(static button => button.Click());
            GoBack();
            Wait(0.3);
            Return();
        }

        On<ShopViewController>();
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error && !entry.Text.StartsWith("PurchaseFailed", StringComparison.Ordinal));
    }

    [Fact]
    public void What_is_free_says_so_and_comes_without_a_question()
    {
        Furnish();
        Open<ShopViewController>(Account);
        var gold = Account.Wallet.Gold;
        Tap("FREE");
        // The gift of Furnish brings 50 gold in a single tap, with no question in between.
        Assert.Equal(gold + 50, Account.Wallet.Gold);
        Assert.DoesNotContain("FREE", Texts);
    }

    [Fact]
    public void Whoever_taps_on_after_a_purchase_does_not_buy_what_comes_under_his_finger()
    {
        Account.Player.Data.League = 4;
        // Furnish is not used here, so that two free offers are the first cards. When the first is
        // taken, the second can move to its place.
        Add(OfferBundles.League, Hour, Sell("first", "soft", 0, Make(RewardCategory.Currency, "soft", 50)));
        Add(OfferBundles.Huge, Hour, Sell("second", "soft", 0, Make(RewardCategory.Currency, "soft", 50)));
        Open<ShopViewController>(Account);
        var gold = Account.Wallet.Gold;
        // One further purchase under the same finger would make it 100 gold instead of 50. A
        // separate tap afterwards must still work.
        TapOn("FREE");
        Assert.Equal(gold + 50, Account.Wallet.Gold);
        Tap("FREE");
        Assert.Equal(gold + 100, Account.Wallet.Gold);
    }

    [Fact]
    public void Whoever_taps_on_at_a_card_has_not_agreed_to_its_price()
    {
        Account.Player.Data.League = 4;
        Account.Wallet.EarnGems(100);
        Add(OfferBundles.Daily, Hour, [.. Enumerable.Range(0, 8).Select(static number => Sell($"{number}", "hard", 30, Make(RewardCategory.Currency, "soft", 50)))]);
        Open<ShopViewController>(Account);
        Tap("30");
        // The spot of the price button in the question. After going back, one of the eight equal
        // cards lies beneath it, so tapping on there opens the question and reaches its button
        // again.
        var price = Finger.CenterOf(Find<Button>("30"));
        GoBack();
        TapOn(price);
        On<ShopConfirmationPopupViewController>();
        // The taps opened the question but did not pay; a deliberate tap then takes the 30 gems.
        Assert.Equal(100, Account.Wallet.Gems);
        Tap("30");
        Assert.Equal(70, Account.Wallet.Gems);
    }

    /// <summary>Opens the shop again if the player is at home.</summary>
    private void Return()
    {
        if (Top is not MainMenuController)
            return;

        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(0.5);
    }

    /// <summary>
    /// Plays the server's check: "good" is validated, and any other receipt is reported as invalid.
    /// The message is heard before the task is returned, so it arrives at once.
    /// </summary>
    private Task Settle(string receipt)
    {
        Hear(receipt == "good" ? IShop.ReceiptValidated : IShop.ReceiptInvalid, new DefaultAnswer { Code = receipt });
        return Task.CompletedTask;
    }

    private static Reward Make(RewardCategory category, string type, uint amount) => new() { Category = category, Type = type, Amount = amount };

    /// <summary>
    /// Currency is "soft" for gold, "hard" for gems or "sku" for real money. No section is set, so
    /// tests that need a certain one set it on the result.
    /// </summary>
    private static DataOffer Sell(string id, string currency, uint price, params Reward[] rewards) =>
        new() { Product = new Product { Id = id, Key = id, Rewards = { rewards }, BuyInfo = new BuyInfo { Type = currency, Price = price } } };

    /// <summary>
    /// Replaces the whole bundle of this kind, which expires the given number of seconds from now.
    /// Offers added before are lost, and a call without offers empties it.
    /// </summary>
    private void Add(string kind, int seconds, params DataOffer[] offers) => OfferRules.Set(Account, kind, new DataOfferBundle { Expiration = (ulong)(Now + seconds), Offers = { offers } });

    /// <summary>
    /// Gives the player 1000 gold, 350 gems, league 4 and the cat, and puts a free gift, tokens for
    /// the cat, a skin and a new animal on sale for nine hours. It replaces the subscription and
    /// the daily bundle, so tests change these afterwards. It also adds to the wallet, so calling
    /// it twice would double the money.
    /// </summary>
    private void Furnish()
    {
        Account.Wallet.EarnGold(1000);
        Account.Wallet.EarnGems(350);
        Account.Player.Data.League = 4;
        // The cat must be owned, so that its tokens are sold as a deal for an animal the player
        // already has.
        CharacterRules.Earn(Account, "cat", 1);
        Account.Subscription.Replace(new Subscription { IsFeatureActive = true, AllowNewSubscribers = true });
        var tokens = Sell("tokens", "soft", 80, Make(RewardCategory.Character, "cat", 25));
        (tokens.MaxPurchases, tokens.MinPurchasesToChargeWithHard) = (3, 3);
        var skin = Sell("skin_offer", "hard", 100, Make(RewardCategory.Skin, "penguin", 1));
        var animal = Sell("new_char", "hard", 120, Make(RewardCategory.Character, "owl", 1));
        (skin.Section, animal.Section) = (ShopSections.Skin, ShopSections.Primary);
        Add(OfferBundles.Daily, 9 * Hour, Sell("gift", "soft", 0, Make(RewardCategory.Currency, "soft", 50)), tokens, skin, animal);
    }

    /// <summary>
    /// The shelf scrolls sideways, so a card's place is its horizontal position. It changes with
    /// scrolling as well as with the order of the cards.
    /// </summary>
    private float PlaceOf(string text) => Find<RectTransform>(text).Position.X;

    private void Click(string element) => Find<Button>(element).Click();

    /// <summary>
    /// Taps through the rewards until their screen closes. After 100 taps it gives up, and the next
    /// check of the test then fails.
    /// </summary>
    private void Leave()
    {
        for (var i = 0; i < 100 && Top is RewardViewController; i++)
        {
            Click("screen");
            Wait(0.1);
        }
    }
}
