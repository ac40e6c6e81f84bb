using Backend.Hosting;
using Backend.Shop;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Match.Configuration;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Metagame.Shop;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Shop;

public sealed partial class ShopPlayTests : BothSidesTest
{
    private const double Hour = 60 * 60;

    private readonly StandInStore _store = new();
    private readonly StandInPayments _payments;

    public ShopPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        foreach (var sku in Config.ConfigStore.Refund.Map.Keys)
            Config.ConfigClan.Purchase.Schemas[sku] = new ConfigClanPurchaseSchema { Tickets = 1 };

        _payments = new StandInPayments(order => Task.FromResult(_store.Sell(order.ProductId, order.Price, order.ExtendInfo)), receipt => Server.Settle(receipt));
        Runtime.Set<IPayments>(_payments);
    }

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial IPlayStore Store { get; }
    [Dependency] private static partial MetagameShopClient Client { get; }
    [Dependency] private static partial MetagameContextualOfferClient Contextual { get; }
    [Dependency] private static partial MetagamePlayerClient Players { get; }
    [Dependency] private static partial MetagameInventoryClient Animals { get; }

    private MetagameShopCache Shop => Caches.ShopCache;

    [Fact]
    public void Whatever_a_player_buys_comes_out_the_same_on_the_server()
    {
        Login();
        Change(static account =>
        {
            account.Wallet.EarnGold(60_000);
            account.Wallet.EarnGems(6000);
            account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "shell", Amount = 2000, ExpireDate = new() { Seconds = 2_000_000_000 } });
            account.Events.Touch();
            (account.Player.Data.League, account.Player.Data.MaxTrophies) = (5, 900);
            foreach (var character in account.Config.CharacterConfig.Chars.Take(3))
                CharacterRules.Earn(account, character.Id, 1);
        });

        var random = new RandomSource(8);
        var sold = new Dictionary<string, int>();
        for (var i = 0; i < 400; i++)
        {
            Wait(Client.FetchOffersIfNeeded());
            Act(random, sold);
            Agree();
            Wait(random.Next(3) * Hour);
        }

        Assert.All(["chest", "tokens", "item", "skin", "new_char", "league", "huge", "gems", "gold", "gift", "ctx", "place", "tickets", "treats", "pass"], kind => Assert.True(sold.Keys.Any(id => id.Contains(kind, StringComparison.Ordinal)), kind));
    }

    [Fact]
    public void Treats_of_a_few_offers_win_an_animal_over()
    {
        Login();
        Change(static account =>
        {
            account.Wallet.EarnGems(500);
            (account.Player.Data.League, account.Player.Data.MaxTrophies) = (3, 400);
        });

        string? friend = null;
        for (var day = 0; day < 12 && friend == null; day++)
        {
            Wait(24 * Hour);
            Wait(Client.FetchOffersIfNeeded());
            if (Shop.ScheduledOffers.Find(static offer => offer.OfferProduct.ProductId == "treats") is { } treats)
                Finish(Client.Purchase("test", treats.OfferProduct));

            friend = Caches.InventoryCache.GetAllCharacters().Find(static character => character.IsReadyToUnlock)?.Id;
        }

        Wait(Animals.UnlockCharacter(friend!));
        Assert.True(Caches.InventoryCache.HasCharacter(friend!));
        Agree();
    }

    [Theory]
    [InlineData(PaymentCourse.Paid, true)]
    [InlineData(PaymentCourse.PaidLate, true)]
    [InlineData(PaymentCourse.PaidTwice, true)]
    [InlineData(PaymentCourse.Cancelled, false)]
    [InlineData(PaymentCourse.Disputed, false)]
    public void Gems_come_for_money_and_only_then(PaymentCourse course, bool isPaid)
    {
        Login();
        var (product, gems) = (Shop.GetIAPWithSKU("thicket.gems_small")!, Caches.PlayerCache.Gems);
        _payments.Course = course;

        var purchase = Client.Purchase("shop", product);
        Finish(purchase);

        Assert.Equal(!isPaid, purchase.Exception?.InnerException is PaymentException);
        Frames(300);
        Assert.Equal(isPaid ? gems + 80 : gems, Caches.PlayerCache.Gems);
        Agree();
    }

    [Fact]
    public void Where_the_server_keeps_the_store_players_pay_for_themselves()
    {
        Login();
        _store.Report(Server.Settle);
        var payments = new StandInPayments();
        Runtime.Set<IPayments>(payments);
        var (product, gems) = (Shop.GetIAPWithSKU("thicket.gems_small")!, Caches.PlayerCache.Gems);
        Wait(Client.Purchase("shop", product));
        Assert.Equal(gems + 80, Caches.PlayerCache.Gems);

        payments.Course = PaymentCourse.Disputed;
        var refused = Client.Purchase("shop", product);
        Wait((Task)refused);
        Assert.IsType<PaymentException>(refused.Exception!.InnerException);

        var unclear = Store.Order(new PlayOrder { Sku = product.Sku, Price = 600, ExtendInfo = """{"p": "a", "p": "b"}""" });
        Wait((Task)unclear);
        Assert.Equal(RequestError.PreconditionFailed, Assert.IsType<RequestException>(unclear.Exception!.InnerException).Error);

        // An order that names another player still counts for the player who sends it.
        var other = Meet().Welcome.DataPlayer.Id;
        var order = Wait(Store.Order(new PlayOrder { Sku = product.Sku, Price = 600, ExtendInfo = $$"""{"p": "{{other}}", "o": ""}""" }));
        Wait(Store.Settle(new DefaultArgs { Parameter = order.Code }));
        Until(() => Look(static account => account.Wallet.Gems) == gems + 160);
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) =>
        options with { Receipts = _store, Offers = JsonParser.Default.Parse<OfferPlan>(Assets.LoadText("offers")) };

    private void AskForOffers(RandomSource random)
    {
        var characters = Config.ConfigChars;
        var charId = characters[random.Next(characters.Count)].Id;
        if (random.Next(2) == 0)
            Shop.OnNewContextualOffer(Wait(Contextual.GetContextualOffer("ctx_character", charId, "{}")), actionId: 5);
        else
            Wait(random.Next(2) == 0 ? Client.FetchPublicOfferBundles("roog", "100") : Client.FetchPublicOfferBundles($"{charId}_pop_offer", ""));
    }

    private void Act(RandomSource random, Dictionary<string, int> sold)
    {
        if (random.Next(10) == 0)
            AskForOffers(random);

        // Offers come first, since they expire.
        ShopProduct[] products = [.. Shop.GetAllOffers().Concat(Shop.PublicOffers).Select(static offer => offer.OfferProduct), .. Shop.GetAllNonHiddenProducts()];
        var unsold = products.Where(product => !sold.ContainsKey(product.ProductId)).Take(20).ToArray();
        var product = unsold.Length > 0 && random.Next(2) == 0 ? unsold[random.Next(unsold.Length)] : products[random.Next(products.Length)];
        if (product.IsIap)
        {
            _payments.Course = (PaymentCourse)random.Next(5);
        }
        else if (!ShopRules.CanBuy(product, Now))
        {
            Assert.Throws<RequestException>(() => ShopRules.Pay(product, Now));
            if (random.Next(3) == 0 && Caches.PlayerCache.Gems > 500)
                Wait(Players.ExchangeCurrency(1 + random.Next(900)));

            return;
        }

        var purchase = Client.Purchase("test", product);
        Finish(purchase);
        if (purchase.IsCompletedSuccessfully)
            sold[product.ProductId] = sold.GetValueOrDefault(product.ProductId) + 1;
    }
}
