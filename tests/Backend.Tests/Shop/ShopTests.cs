/*
 * Checks shop sales, daily and on-demand offers and real-money payments against an account server
 * in the same process. The first login starts that server, and Configure hands it the offer plan,
 * the store and an event plan, so a test changes Config before it logs anybody in. Offers reach
 * the client as messages: GetOffers asks for them and takes the newest, and Buy sends back a
 * product id found there. Payments bypass the client: the store issues a receipt for a payload
 * that names player and offer, and Server.Settle decides on it.
 */
using Backend.Events;
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Backend.Tests.Shop;

public sealed class ShopTests : ServerTest
{
    private const int Day = 24 * 60 * 60;

    private readonly StandInStore _store = new();
    /// <summary>
    /// Tests find a bundle in OfferBundles under its Kind, to which live ops offers add a name.
    /// Bundles with IsOnDemand are fetched by requests of their own; the others can come with
    /// GetOfferBundle. Changing a Kind, price or number of hours here therefore changes what
    /// several tests expect.
    /// </summary>
    private readonly OfferPlan _plan = new()
    {
        Bundles =
        {
            new PlannedBundle
            {
                Name = "deals",
                Kind = "daily",
                Offers =
                {
                    new DataOffer { Product = Product("gift", Gold(10), Price("soft", 0)) },
                    new DataOffer { Product = Product("tokens", new Reward { Category = RewardCategory.Character, Type = "unlocked", Amount = 5 }, Price("soft", 100)), MaxPurchases = 3, MinPurchasesToChargeWithHard = 2 },
                },
            },
            new PlannedBundle { Name = "own", Kind = "ctx", IsOnDemand = true, Hours = 1, Offers = { new DataOffer { Product = Product("own", new Reward { Category = RewardCategory.Character, Amount = 5 }, Price("hard", 1)) } } },
            new PlannedBundle { Name = "new", Kind = "_pop_offer", IsOnDemand = true, Hours = 1, Offers = { new DataOffer { Type = "new_char_offer", Product = Product("new", new Reward { Category = RewardCategory.Character, Amount = 5 }, Price("hard", 1)) } } },
            new PlannedBundle { Name = "cards", Kind = "scheduled", AbTest = "collections_enabled", Hours = 1, Offers = { new DataOffer { Product = Product("cards", Gold(1), Price("hard", 1)) } } },
            new[] { "eggs", "nuts" }.Select(static name => new PlannedBundle { Name = name, Kind = "scheduled", IsOnDemand = true, Hours = 1, Offers = { new DataOffer { Product = Product(name, Gold(1), Price("hard", 1)) } } }),
            new PlannedBundle { Name = "tickets", Kind = "seasonalOffer", PauseHours = 1, Offers = { new DataOffer { Product = Product("nuts", Gold(1), Price("seasonal", 1)) } } },
            new PlannedBundle { Name = "first", Kind = "league", Hours = 1, Offers = { new DataOffer { Product = Product("first", Gold(500), Price("sku", 1, "first")) } } },
        },
    };

    public ShopTests()
    {
        Config.ConfigChars.Add([new ConfigCharacter { Id = "cat", Skins = { new ConfigSkin(), new ConfigSkin { Id = 1 } } }, new ConfigCharacter { Id = "lion" }]);
        Config.ConfigCharUpgrade = new ConfigCharUpgrade { MaxLevel = 2, Levels = { new ConfigCharUpgradeLevel { Level = "2.0", PowerUnitsCost = 1000 } } };
        // The position is the league and the number counts the deals beside the free gift: with 1
        // at position 0, a new player sees both "gift" and "tokens".
        Config.ConfigOffers = new ConfigOffer { OfferSlotsPerLeague = { 1 } };
        Config.ConfigPlayer = new ConfigPlayer { CurrencyExchangeMin = 1, CurrencyExchangeMultiplier = 1, CurrencyExchangeExpMultiplier = 1 };
        // Refund.Map is keyed by sku, which is the Info of a "sku" price, and a payment has to
        // match its amount: 600 for "gems" is accepted, 1 is turned down.
        Config.ConfigStore = new ConfigStore
        {
            Refund = new Refund { Map = { ["gems"] = 600, ["first"] = 100 } },
            ProductSections =
            {
                ["1_section_chests"] = new ProductList { Products = { Product("chest", new Reward { Category = RewardCategory.Chest, Type = "chest_1", Amount = 1 }, Price("hard", 15)) } },
                ["2_section_hard"] = new ProductList { Products = { Product("gems", new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 80 }, Price("sku", 6, "gems")) } },
                ["hidden_section"] = new ProductList { Products = { Product("secret", Gold(9999), Price("hard", 1)) } },
            },
        };
    }

    /// <summary>
    /// The chest costs 15 gems, so 14 are refused and 15 leave none. The other cases have gems to
    /// spare and are refused for another reason: the product is not in the named section, costs
    /// real money, or lies in the hidden section.
    /// </summary>
    [Theory]
    [InlineData("1_section_chests", "chest", 14, false)]
    [InlineData("1_section_chests", "chest", 15, true)]
    [InlineData("1_section_chests", "gems", 100, false)]
    [InlineData("2_section_hard", "gems", 100, false)] // costs real money
    [InlineData("hidden_section", "secret", 100, false)]
    public async Task A_player_gets_what_he_can_pay_for(string section, string product, int gems, bool isSold)
    {
        var ann = await Login();
        // Earning the difference sets the exact balance whatever a new player starts with. If that
        // were 50, the case with 14 gems would earn -36.
        await ann.Change(account => account.Wallet.EarnGems(gems - account.Wallet.Gems));

        // The request starts here, but a refusal surfaces only when the task is awaited, so both
        // branches can share the call.
        var purchase = IShop.Over(ann).Purchase(new PurchaseArgs { ProductSection = section, ProductId = product });
        if (isSold)
            await purchase;
        else
            await Refuses(() => purchase);

        Assert.Equal((isSold ? gems - 15 : gems, isSold ? 1 : 0), await ann.Look(static account => (account.Wallet.Gems, account.Chests.Data.ShopChests.Count)));
    }

    [Fact]
    public async Task Daily_deals_rise_in_price_and_sell_out_until_the_next_day()
    {
        var ann = await LoginRich();
        var deals = (await GetOffers(ann)).OfferBundles["daily"].Offers;
        // Only the part before the first dash is compared, so the test does not depend on what may
        // follow it in the ids given out.
        Assert.Equal(["gift", "tokens"], deals.Select(static deal => deal.Product.Id.Split('-')[0]));

        var spent = new List<(int, int)>();
        for (var i = 0; i < 3; i++)
        {
            var before = await ann.Look(static account => (account.Wallet.Gold, account.Wallet.Gems));
            await Buy(ann, deals[1]);
            spent.Add(await ann.Look(account => (before.Gold - account.Wallet.Gold, before.Gems - account.Wallet.Gems)));
        }

        // The price rises from 100 to 200 gold. After two purchases, the number in
        // MinPurchasesToChargeWithHard, the third costs gems instead and leaves the gold alone.
        // MaxPurchases is 3, so the fourth is refused.
        Assert.Equal([(100, 0), (200, 0), (0, 12)], spent);
        await Refuses(() => Buy(ann, deals[1]));

        await Buy(ann, deals[0]);
        await Refuses(() => Buy(ann, deals[0]));

        // A purchase in the last seconds of a deal is accepted. The next deals are there soon afterwards.
        await ann.Change(static account =>
        {
            // The gift has been bought above and would be refused for that alone, so it is made
            // available again to test only the time.
            account.Offers.Data.OfferBundles["daily"].Offers[0].Bought = false;
            account.Offers.Touch();
        });
        // This leads to five seconds past midnight: at 80000 seconds into the day it waits 86400 -
        // 80000 + 5 = 6405. The purchase names the old day's id, and no request for offers may
        // come before it, since that could renew the deals.
        Wait(Day - Now % Day + 5);
        await Buy(ann, deals[0]);
        Wait(2 * 60);
        // Nobody has asked for these offers; the server sends them by itself within the two
        // minutes.
        var news = (await ann.Hear(IOffers.Received))[^1].OfferBundles["daily"].Offers;
        await Buy(ann, news[0]);
        await Refuses(() => Buy(ann, deals[1]));
    }

    [Fact]
    public async Task A_new_league_brings_its_daily_deal_at_once_and_leaves_the_others_alone()
    {
        // Leagues 0 and 1 get no deal beside the gift, league 2 gets one. The server must not have
        // started yet, so this replaces the constructor's value before the login.
        Config.ConfigOffers = new ConfigOffer { OfferSlotsPerLeague = { 0, 0, 1 } };
        var ann = await Login();
        var gift = Assert.Single((await GetOffers(ann)).OfferBundles["daily"].Offers);
        await Buy(ann, gift);
        var bought = Assert.Single((await GetOffers(ann)).OfferBundles["daily"].Offers);

        await ann.Change(static account =>
        {
            account.Player.Data.League = 2;
            account.Player.Touch();
        });
        // The first round adds the deal for the new league, and the second shows that asking again
        // changes nothing. The gift must equal the one already bought, so it is neither renewed
        // nor for sale again.
        for (var i = 0; i < 2; i++)
        {
            var deals = (await GetOffers(ann)).OfferBundles["daily"].Offers;
            Assert.Equal(["gift", "tokens"], deals.Select(static deal => deal.Product.Id.Split('-')[0]));
            Assert.Equal(bought, deals[0]);
        }
    }

    /// <summary>Renewing the deals of all players at once would make everybody wait.</summary>
    [Fact]
    public async Task The_day_begins_for_one_player_after_the_other()
    {
        var players = await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => Login()));
        foreach (var player in players)
            await GetOffers(player);

        Wait(Day - Now % Day + 70);
        // The clock already stands in the new day, so this is the midnight that ends it: 70
        // seconds into day 10 gives (10 + 1) * 86400. A bundle that expires then has been renewed.
        var tomorrow = (ulong)((Now / Day + 1) * Day);
        // After 70 seconds at least one player but not all 20 must have new deals; 130 seconds
        // after midnight everybody must.
        Assert.InRange(await CountRenewed(), 1, players.Length - 1);
        Wait(60);
        Assert.Equal(players.Length, await CountRenewed());

        async Task<int> CountRenewed() => (await Task.WhenAll(players.Select(player => player.Look(account => account.Offers.Data.OfferBundles["daily"].Expiration == tomorrow)))).Count(static isNew => isNew);
    }

    /// <param name="asksFirst">Whether the player asks for the next deals just before the server gives out the next currency.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task The_next_event_currency_has_offers_as_soon_as_the_player_has_the_next_deals(bool asksFirst)
    {
        // The server counts the time until midnight in whole seconds, and so is late by the rest.
        Wait(0.5);
        var ann = await Login();
        Assert.Contains("seasonalOffer", (await GetOffers(ann)).OfferBundles.Keys);
        // Now drops the half second waited above, so subtracting it here leads exactly to
        // midnight. With the clock at 86000.5 seconds into the day, the wait is 86400 - 86000 -
        // 0.5 = 399.5.
        Wait(Day - Now % Day - 0.5);
        // At this moment the old currency's offers have ended and the next currency has not been
        // given out, so the bundle is missing.
        if (asksFirst)
            Assert.DoesNotContain("seasonalOffer", (await GetOffers(ann)).OfferBundles.Keys);

        // A player who has asked already holds the next deals, so only the currency is awaited and
        // one second is enough. Otherwise the renewal comes at the player's own time in the first
        // minutes of the day.
        Wait(asksFirst ? 1 : 3 * 60);

        // The timers for events and deals take turns with requests, so their news may come a little later.
        await Patience.Until(async () => await ann.Hear(IOffers.Received) is [.., var last] && last.OfferBundles.ContainsKey("seasonalOffer"));
    }

    [Theory]
    [InlineData("cat", true)]
    [InlineData("lion", false)]
    public async Task Tokens_are_offered_to_who_has_the_character_and_a_new_one_to_who_has_not(string charId, bool isOwned)
    {
        var ann = await Login();

        var tokens = await IOffers.Over(ann).GetContextualOffer(new GetContextualOfferArgs { Type = "ctx", Suffix = charId });
        var newcomer = await IOffers.Over(ann).GetPublicOfferBundles(new PublicOfferArgs { Name = $"{charId}_pop_offer" });

        // A new player owns "cat" but not "lion". Each character must bring just one of the two
        // offers: tokens for "cat", the character itself for "lion".
        Assert.Equal((isOwned ? 1 : 0, isOwned ? 0 : 1), (tokens.Offers.Count, newcomer.Offers.Count));
    }

    [Fact]
    public async Task What_was_bought_is_not_offered_again()
    {
        var ann = await LoginRich();
        var wish = new GetContextualOfferArgs { Type = "ctx", Suffix = "cat" };
        await IOffers.Over(ann).PurchaseOffer(new PurchaseOfferArgs { OfferId = (await IOffers.Over(ann).GetContextualOffer(wish)).Offers[0].Product.Id });

        // No time has passed, so the bundle's hour is not over, and the list can be empty only
        // because of the purchase.
        Assert.Empty((await IOffers.Over(ann).GetContextualOffer(wish)).Offers);
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("true", true)]
    public async Task Some_offers_are_for_a_feature_that_the_player_has(string group, bool isOffered)
    {
        // The "cards" bundle names this test in AbTest. It appears for the group "true" and stays
        // away for an empty one.
        Config.ConfigAbTests = new ConfigAbTests { Defaults = { ["collections_enabled"] = group } };

        Assert.Equal(isOffered, (await GetOffers(await Login())).OfferBundles.ContainsKey("scheduled"));
    }

    [Fact]
    public async Task Offers_of_several_live_ops_actions_stand_beside_each_other()
    {
        var ann = await Login();
        var offers = new List<string>();
        for (var action = 1; action <= 3; action++)
            offers.Add((await IOffers.Over(ann).GetLiveopsOffer(new GetLiveopsOfferArgs { Type = "scheduled", ActionId = action })).Offers[0].Product.Id);

        // Three actions share two planned bundles, so the third gets "eggs" again. It also shares
        // the key of the first, which leaves two bundles. "cards" would show up here as plain
        // "scheduled", but its feature is not switched on.
        Assert.Equal(["eggs", "nuts", "eggs"], offers);
        Assert.Equal(["scheduledLiveOps-eggs", "scheduledLiveOps-nuts"], (await GetOffers(ann)).OfferBundles.Keys.Where(static key => key.StartsWith("scheduled", StringComparison.Ordinal)).Order());
    }

    [Fact]
    public async Task Who_comes_back_hears_what_he_has_bought()
    {
        var ann = await LoginRich();
        await Buy(ann, (await GetOffers(ann)).OfferBundles["daily"].Offers[0]);

        var again = await Login(ann.Welcome.Token);

        Assert.True((await again.Hear(IOffers.Received))[^1].OfferBundles["daily"].Offers[0].Bought);
    }

    [Fact]
    public async Task What_was_bought_is_told_until_the_player_knows()
    {
        var ann = await LoginRich();
        var gift = await Buy(ann, (await GetOffers(ann)).OfferBundles["daily"].Offers[0]);
        // The buyer got the gift as the answer to the purchase, so no message follows on this
        // connection. Each new login repeats it until ConfirmDelivery names its code.
        Assert.Empty(await ann.Hear(IShop.Delivered));

        ann = await Login(ann.Welcome.Token);
        Assert.Equal([gift], await ann.Hear(IShop.Delivered));

        await IShop.Over(ann).ConfirmDelivery(new DefaultArgs { Parameter = gift.Code });
        Assert.Empty(await (await Login(ann.Welcome.Token)).Hear(IShop.Delivered));
    }

    [Fact]
    public async Task Whoever_asks_for_offers_all_the_time_does_not_fill_the_server()
    {
        var ann = await Login();
        // The requests differ only in Param. One record for each would leave ten, but the account
        // may keep just one.
        for (var gems = 0; gems < 10; gems++)
            await IOffers.Over(ann).GetPublicOfferBundles(new PublicOfferArgs { Name = "roog", Param = $"{gems}" });

        Assert.Equal(1, await ann.Look(static account => account.Get<OfferRecord>().Data.Past.Count));
    }

    [Fact]
    public async Task A_payment_counts_once_however_often_it_arrives()
    {
        var ann = await Login();
        var gems = await ann.Look(static account => account.Wallet.Gems);
        var receipt = _store.Sell("gems", 600, Payload(ann));

        Assert.True(await Server.Settle(receipt));
        // The repeated receipt is accepted as well, and the player hears of it twice, but the 80
        // gems are added once.
        Assert.True(await Server.Settle(receipt));

        Assert.Equal((gems + 80, true), await ann.Look(static account => (account.Wallet.Gems, account.Player.Data.IsPayingUser)));
        Assert.Equal([receipt, receipt], (await ann.Hear(IShop.ReceiptValidated)).Select(static answer => answer.Code));
    }

    [Fact]
    public async Task Who_was_away_when_his_payment_arrived_hears_of_it_until_he_knows()
    {
        var ann = await Login();
        await ann.DisposeAsync();
        var receipt = _store.Sell("gems", 600, Payload(ann));
        Assert.True(await Server.Settle(receipt));

        // Two visits without a confirmation show that hearing the news does not end it; only
        // ConfirmDelivery with the receipt as the code does.
        for (var visit = 0; visit < 2; visit++)
        {
            ann = await Login(ann.Welcome.Token);
            var news = Assert.Single(await ann.Hear(IShop.Delivered));
            Assert.Equal((receipt, 80u), (news.Code, Assert.Single(news.Rewards).Amount));
        }

        await IShop.Over(ann).ConfirmDelivery(new DefaultArgs { Parameter = receipt });
        Assert.Empty(await (await Login(ann.Welcome.Token)).Hear(IShop.Delivered));
    }

    [Fact]
    public async Task An_offer_is_delivered_although_it_ended_while_the_player_paid()
    {
        var ann = await Login();
        // Asking for the offers matters beyond the check: a payment for an offer that the player
        // has not been given is turned down.
        Assert.Equal("first", (await GetOffers(ann)).OfferBundles["league"].Offers[0].Product.Id);
        var gold = await ann.Look(static account => account.Wallet.Gold);

        // The league offer lasts one hour, so after two it is gone from the list, yet its payment
        // still counts. A second payment for it is refused, which is why the gold rises by 500
        // only once.
        Wait(2 * 60 * 60);
        Assert.False((await GetOffers(ann)).OfferBundles.ContainsKey("league"));
        Assert.True(await Server.Settle(_store.Sell("first", 100, Payload(ann, "first"))));
        Assert.False(await Server.Settle(_store.Sell("first", 100, Payload(ann, "first"))));

        Assert.Equal(gold + 500, await ann.Look(static account => account.Wallet.Gold));
    }

    [Fact]
    public async Task A_payment_that_was_turned_down_stays_so()
    {
        var ann = await Login();
        var receipt = _store.Sell("first", 100, Payload(ann, "first"));
        Assert.False(await Server.Settle(receipt));

        // Now the player has the offer, and a new payment for it would pass. The old receipt keeps
        // its refusal all the same, while a new one is accepted.
        await GetOffers(ann);

        Assert.False(await Server.Settle(receipt));
        Assert.True(await Server.Settle(_store.Sell("first", 100, Payload(ann, "first"))));
    }

    /// <summary>The store reports the payment again, and must not refund it meanwhile.</summary>
    [Fact]
    public async Task A_payment_that_is_confirmed_while_the_disk_is_full_counts_later()
    {
        var ann = await Login();
        // SQLite does not set the limit below the present size of the database, so 1 means that it
        // cannot grow any further. Payments still succeed while there is room in the existing
        // pages, hence the loop until one fails. The variable receipt then holds the failed one,
        // which is settled again once the limit is raised.
        await SetPages(1);
        var (receipt, refusal) = ("", "");
        while (refusal.Length == 0)
        {
            receipt = _store.Sell("gems", 600, Payload(ann, ""));
            try
            {
                Assert.True(await Server.Settle(receipt));
            }
            catch (RequestException failure)
            {
                refusal = failure.Code;
            }
        }

        Assert.Equal(QuenzaCodes.Internal, refusal);
        await SetPages(1_000_000);
        var gems = await ann.Look(static account => account.Wallet.Gems);
        Assert.True(await Server.Settle(receipt));
        Assert.True(await ann.Look(static account => account.Wallet.Gems) > gems);
        Assert.All(Faults, static fault => Assert.Contains("stored", fault, StringComparison.Ordinal));
        // The list must be empty at the end, because DisposeAsync checks it for faults that no
        // test expected.
        Faults.Clear();

        Task<List<long>> SetPages(int most) => Server.Do(transaction => transaction.Database.Read($"PRAGMA max_page_count = {most}", static row => row.GetInt64(0)));
    }

    [Theory]
    [InlineData("gems", 1, "")] // a wrong price
    [InlineData("gold", 64800, "")] // a product that is not for sale
    [InlineData("gems", 600, "first")] // not the offer's price
    [InlineData("first", 100, "second")] // not this player's offer
    public async Task Payments_for_what_nobody_sells_are_turned_down(string sku, int price, string offer)
    {
        var ann = await Login();
        // The player is given the offer "first", so the cases that name an offer fail over the sku
        // or the wrong name and not because there are no offers at all.
        await GetOffers(ann);
        var before = await ann.Look(static account => account.Player.ToString());
        var receipt = _store.Sell(sku, price, Payload(ann, offer));

        Assert.False(await Server.Settle(receipt));
        Assert.False(await Server.Settle("forged"));

        Assert.Equal(before, await ann.Look(static account => account.Player.ToString()));
        // Only the store's receipt names a player who can be told. "forged" is refused without a
        // message.
        Assert.Equal([receipt], (await ann.Hear(IShop.ReceiptInvalid)).Select(static answer => answer.Code));
    }

    /// <summary>
    /// ServerTest calls this whenever it starts a server, first at the first login, by which time
    /// the constructor has filled Config.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        Offers = _plan,
        Receipts = _store,

        // The next event and its currency begin at the time at which the deals expire.
        Plans = [new EventPlan { Currency = "tickets", CurrencyDays = 1, Events = { new PlannedEvent { Name = "run", Hours = 24, Variants = { new Event() } } } }],
    };

    private static Product Product(string id, Reward reward, BuyInfo price) => new() { Id = id, Rewards = { reward }, BuyInfo = price };

    /// <summary>
    /// "soft" is the gold in the wallet and "hard" the gems, for rewards and prices alike; "sku" is
    /// a price in real money.
    /// </summary>
    private static Reward Gold(uint amount) => new() { Category = RewardCategory.Currency, Type = "soft", Amount = amount };

    private static BuyInfo Price(string type, uint price, string info = "") => new() { Type = type, Price = price, Info = info };

    /// <summary>
    /// Doubled braces insert a value and single ones are plain text: player "7" and offer "first"
    /// give {"o": "first", "p": "7"}. Without an offer, the payment is for the shop product with
    /// that sku.
    /// </summary>
    private static string Payload(TestPlayer player, string offer = "") => $$"""{"o": "{{offer}}", "p": "{{player.Id}}"}""";

    private static Task<PurchaseAnswer> Buy(TestPlayer player, DataOffer offer) => IOffers.Over(player).PurchaseOffer(new PurchaseOfferArgs { OfferId = offer.Product.Id });

    /// <summary>
    /// The request itself returns no offers. They arrive as a message, and as earlier ones may be
    /// in the list too, the last one counts.
    /// </summary>
    private static async Task<DataOfferBundles> GetOffers(TestPlayer player)
    {
        await IOffers.Over(player).GetOfferBundle(new DefaultArgs());
        return (await player.Hear(IOffers.Received))[^1];
    }

    private async Task<TestPlayer> LoginRich()
    {
        var player = await Login();
        await player.Change(static account =>
        {
            account.Wallet.EarnGold(10_000);
            account.Wallet.EarnGems(1000);
            CharacterRules.Earn(account, "cat", 1);
        });
        return player;
    }
}
