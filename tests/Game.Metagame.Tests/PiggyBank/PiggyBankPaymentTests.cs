using System.Globalization;
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Connection;
using Game.Account.PiggyBank;
using Game.Match.Configuration;
using Game.Metagame.PiggyBank;
using Game.Metagame.Shop;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Tests.PiggyBank;

public sealed partial class PiggyBankPaymentTests : BothSidesTest, IAnalyticsLogger
{
    private readonly StandInStore _store = new();
    private readonly StandInPayments _payments;
    private readonly List<string> _reports = [];

    public PiggyBankPaymentTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigClan.Purchase.Schemas["thicket.piggy_bank_2"] = new ConfigClanPurchaseSchema { Tickets = 1 };
        _payments = new StandInPayments(order => Task.FromResult(_store.Sell(order.ProductId, order.Price, order.ExtendInfo)), receipt => Server.Settle(receipt));
        Runtime.Set<IPayments>(_payments);
    }

    [Dependency] private static partial MetagameShopClient Shop { get; }
    [Dependency] private static partial MetagamePiggyBankClient PiggyBank { get; }
    [Dependency] private static partial ILogin Logins { get; }

    [Fact]
    public void Who_pays_for_his_bank_gets_what_he_was_told_and_who_does_not_gets_nothing()
    {
        Login();
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Change(account =>
        {
            account.PiggyBank.Replace(new DataPiggyBank { Level = 2, League = 1 });
            for (var i = 0; i < 6; i++)
                PiggyBankRules.AddPoints(account, "chest_3", Now);
        });
        var (bank, before) = (Caches.PiggyBankCache, (Caches.PlayerCache.Gold, Caches.PlayerCache.Gems));
        Assert.True(bank is { IsFull: true, IsIap: true, PointsBefore: 0 });
        Assert.Equal(["0 20", "20 40", "40 60", "60 80", "80 100", "full"], _reports);

        Wait(PiggyBank.CanOpenPiggyBank());
        _payments.Course = PaymentCourse.Cancelled;
        var purchase = Shop.Purchase("shop", bank.GetPiggyBankShopProduct());
        Finish(purchase);
        Assert.True(purchase.IsFaulted);
        PiggyBank.ForgetPrizes();
        Agree();

        var told = PiggyBankRules.GetPrizes(Account, Now);
        Wait(PiggyBank.CanOpenPiggyBank());
        _payments.Course = PaymentCourse.Paid;
        purchase = Shop.Purchase("shop", bank.GetPiggyBankShopProduct());
        Finish(purchase);
        Assert.Null(purchase.Exception);
        var content = Wait(PiggyBank.OpenPiggyBank());

        Assert.Equal(["soft", "hard"], content.OriginalRewards.Select(static reward => reward.Type));
        Assert.Equal((before.Gold + told.Gold, before.Gems + told.Gems, 3), (Caches.PlayerCache.Gold, Caches.PlayerCache.Gems, bank.CurrentLevel));
        Agree();
    }

    [Fact]
    public void Who_logs_in_again_while_his_payment_is_on_its_way_has_it_once()
    {
        Login();
        Change(account =>
        {
            account.PiggyBank.Replace(new DataPiggyBank { Level = 2, League = 1 });
            for (var i = 0; i < 5; i++)
                PiggyBankRules.AddPoints(account, "chest_3", Now);
        });
        Wait(PiggyBank.CanOpenPiggyBank());
        _payments.Course = PaymentCourse.Paid;
        Finish(Shop.PurchaseIapAtLocation(Caches.PiggyBankCache.BuyInfo!.Info));
        Until(() => Look(static account => account.PiggyBank.Data.Level == 3));
        Caches.Fill(Wait(Logins.Authenticate(new AuthenticatePlayerArgs { AccessToken = Token })), isFirst: false);
        var (gold, gems) = (Caches.PlayerCache.Gold, Caches.PlayerCache.Gems);
        Assert.Equal(2, Wait(PiggyBank.OpenPiggyBank()).OriginalRewards.Count);
        Assert.Equal((gold, gems, 3), (Caches.PlayerCache.Gold, Caches.PlayerCache.Gems, Caches.PiggyBankCache.CurrentLevel));
        Agree();
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Receipts = _store };

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == "PiggyBankModifiedPoints")
            _reports.Add($"{Round("OldPercentage")} {Round("NewPercentage")}");
        else if (eventId == "FillPiggyBank")
            _reports.Add("full");

        float Round(string key) => MathF.Round(float.Parse(parameters[key], CultureInfo.InvariantCulture));
    }
}
