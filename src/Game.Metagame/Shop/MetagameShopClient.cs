using System.Text.Json.Serialization;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>Buys what the shop sells, and keeps the player's offers fresh.</summary>
/// <remarks>
/// The price is gone at once, and what it has bought comes with the server's word: what players have seen to be theirs, they keep.
/// A refusal ends the connection, and the next one brings the true account.
/// </remarks>
[Listens]
public sealed partial class MetagameShopClient : IDisposable
{
    private readonly Receipts _receipts = new();
    private readonly Dictionary<string, IReadOnlyList<Reward>> _delivered = [];
    private readonly HashSet<string> _claimed = [];
    private bool _isPaying;

    public MetagameShopClient()
    {
        Client.Subscribe(IOffers.Received, offers => Shop.UpdateCache(offers));
        Client.Subscribe(IShop.ReceiptValidated, answer => Hear(answer.Code, isValid: true));
        Client.Subscribe(IShop.Delivered, Take);
        Client.Subscribe(IShop.ReceiptInvalid, answer => Hear(answer.Code, isValid: false));
    }

    /// <summary>A payment begins, or has ended.</summary>
    public event Action<bool>? IAPTransaction;

    /// <summary>What the player has bought before the program or the connection ended, and does not know to be his.</summary>
    public IReadOnlyList<Reward> News => _isPaying ? [] : [.. _delivered.Where(entry => !_receipts.IsExpected(entry.Key)).SelectMany(static entry => entry.Value)];

    /// <summary>The player is choosing how to pay.</summary>
    public bool IsPaying => _isPaying;

    [Dependency] private static partial IMetagameClient Client { get; }
    [Dependency] private static partial IShop Products { get; }
    [Dependency] private static partial IOffers Offers { get; }
    [Dependency] private static partial ISubscriptions Subscriptions { get; }
    [Dependency] private static partial IShopAnalytics? Analytics { get; }
    [Dependency] private static partial GameAnalytics Reports { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial Installation Installation { get; }
    [Dependency] private partial IAPSystem Payments { get; }
    [Dependency] private partial MetagameRewardClient Rewards { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameShopCache Shop { get; }
    [Dependency] private partial AccountRefresh Account { get; }
    [Dependency] private partial InFlight InFlight { get; }

    /// <summary>Buys something, whatever it is paid with.</summary>
    /// <param name="location">Where the player has found it, for reports.</param>
    /// <exception cref="RequestException">It is not on sale, the player has too little, or the server refused.</exception>
    /// <exception cref="PaymentException">The player did not pay, or his payment was turned down.</exception>
    public Task<ShopPurchase> Purchase(string location, ShopProduct product) => InFlight.Once(new Bought(product.Section, product.ProductId), async () =>
    {
        Analytics?.PurchaseStarted(location, product);
        try
        {
            var purchase = product.IsIap ? await BuyForMoney(product) : await Buy(product);
            Analytics?.PurchaseSuccess(location, product, purchase.TransactionId);
            return purchase;
        }
        catch (Exception failure) when (failure is RequestException or PaymentException)
        {
            Analytics?.PurchaseFailed(location, product, failure.Message);
            throw;
        }
    });

    /// <summary>The server has yet to answer to this purchase, or the player to pay it.</summary>
    public bool IsBuying(ShopProduct product) => InFlight.Things.Contains(new Bought(product.Section, product.ProductId));

    /// <summary>Lets the player pay real money, without waiting for what he gets.</summary>
    /// <param name="offerId">Names the offer that he takes; empty when there is none.</param>
    /// <returns>The id of the transaction.</returns>
    /// <exception cref="PaymentException">He did not, or another payment is under way.</exception>
    public async Task<string> PurchaseIapAtLocation(string sku, string offerId = "", string liveOpsMetadata = "")
    {
        if (_isPaying)
            throw new PaymentException("Wait for purchase to finish");

        _isPaying = Session.PreventBackgroundDisconnect = true;
        IAPTransaction?.Invoke(true);
        try
        {
            var payload = new Payload(offerId, liveOpsMetadata, Caches.MetaCache.ServerStack, Caches.PlayerCache.PublicId, Installation.FirstInstallId);
            Reports.Send(new PaymentBegun(payload.PlayerId, offerId, payload.ServerStack, liveOpsMetadata, BuildInfo.AppVersion));
            var transactionId = await Payments.Buy(sku, payload);
            _receipts.Expect(transactionId);
            Payments.SendAdjustLogs(sku, transactionId);
            return transactionId;
        }
        finally
        {
            _isPaying = Session.PreventBackgroundDisconnect = false;
            IAPTransaction?.Invoke(false);
        }
    }

    /// <summary>The player has seen the news.</summary>
    public void ForgetNews()
    {
        foreach (var transactionId in _delivered.Keys.Where(id => !_receipts.IsExpected(id)).ToArray())
            Claim(transactionId);
    }

    /// <summary>Asks for the offers, which arrive later, when some are over or none were there.</summary>
    public Task FetchOffersIfNeeded() => Shop.OffersExpired || !Shop.HasEverUpdated ? FetchOffers() : Task.CompletedTask;

    public Task FetchOffers() => Offers.GetOfferBundle(new DefaultArgs());

    /// <summary>Asks for offers that have a name of their own. They take the place of the last ones.</summary>
    /// <param name="param">For "roog", the gems that the player lacks.</param>
    /// <returns>False when there are none.</returns>
    public async Task<bool> FetchPublicOfferBundles(string offerName, string param)
    {
        var bundle = await Offers.GetPublicOfferBundles(new PublicOfferArgs { Name = offerName, Param = param });
        if (bundle.Offers.Count == 0)
            return false;

        OfferRules.Set(Caches.Account, OfferBundles.Public, bundle);
        return true;
    }

    public void Dispose()
    {
        Client.Unsubscribe(IOffers.Received);
        Client.Unsubscribe(IShop.ReceiptValidated);
        Client.Unsubscribe(IShop.ReceiptInvalid);
        Client.Unsubscribe(IShop.Delivered);
    }

    private static Task<PurchaseAnswer> Send(ShopProduct product) => product.IsOffer
        ? Offers.PurchaseOffer(new PurchaseOfferArgs { OfferId = product.ProductId })
        : Products.Purchase(new PurchaseArgs { ProductSection = product.Section, ProductId = product.ProductId });

    /// <summary>The product as it is on sale now. The player may have looked at it for so long that it is over, or that another one has taken its place.</summary>
    /// <exception cref="RequestException">He would not get what he saw, or not at that price.</exception>
    private ShopProduct FindNow(ShopProduct product)
    {
        var (account, now) = (Caches.Account, Caches.Clock.Now());
        var found = product.IsOffer ? OfferRules.Find(account, product.ProductId, now) : product.IsPiggyBank ? product : ShopRules.Find(account, product.Section, product.ProductId) ?? product;
        return found != null && found.Rewards.SequenceEqual(product.Rewards) && found.BuyInfo?.Equals(product.BuyInfo) == true ? found
            : throw new RequestException(QuenzaCodes.NotFound, $"{product} is not on sale any more.");
    }

    private async Task<ShopPurchase> Buy(ShopProduct product)
    {
        product = FindNow(product);
        var price = ShopRules.Pay(product, Caches.Clock.Now());
        var answer = await Send(product);
        Know(answer.Code);
        return Give(answer.Rewards, price, RewardRules.Earn(Caches.Account, answer.Rewards, Caches.Clock.Now()));
    }

    private async Task<ShopPurchase> BuyForMoney(ShopProduct product)
    {
        product = FindNow(product);
        if (!ShopRules.IsOnSale(product, Caches.Clock.Now()))
            throw new RequestException(QuenzaCodes.PreconditionFailed, $"{product} cannot be bought now.");

        var logins = Caches.Logins;
        var transactionId = await PurchaseIapAtLocation(product.Sku!, product.IsOffer ? product.ProductId : "");
        if (!await _receipts.Wait(transactionId))
            throw new PaymentException("Receipt invalid");

        if (product.IsSubscription)
            await RefreshSubscription();

        // What was drawn, only the server knows; nor can anybody else say whether a login since then has brought it already.
        var delivered = Claim(transactionId);
        IReadOnlyList<Reward> rewards = delivered != null && product.IsSurprise ? delivered : [.. product.Rewards];
        if (logins == Caches.Logins && !rewards.Any(RandomRewards.NeedsDraw))
            return Give(rewards, ShopCurrency.Zero, ShopRules.Deliver(product, rewards, Caches.Clock.Now()), transactionId);

        Account.Fetch().Forget();
        return Recognize(rewards, transactionId);
    }

    /// <summary>Asks how the subscription stands. The player has paid even if nobody can say: then the next connection brings it.</summary>
    private async Task RefreshSubscription()
    {
        try
        {
            Caches.SubscriptionCache.UpdateCache(await Subscriptions.GetPlayerSubscription());
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Log.Warning($"The subscription could not be refreshed: {failure.Message}");
        }
    }

    private ShopPurchase Give(IReadOnlyList<Reward> rewards, ShopCurrency price, RewardsDelta news, string transactionId = "")
    {
        Rewards.Follow(rewards, price, news);
        return new ShopPurchase(rewards, news, transactionId);
    }

    private ShopPurchase Recognize(IReadOnlyList<Reward> rewards, string transactionId = "") => new(rewards, Rewards.Recognize(rewards).News, transactionId);

    /// <summary>Who lost the connection while he paid hears of it here only.</summary>
    private void Take(PurchaseAnswer delivery)
    {
        if (_claimed.Contains(delivery.Code))
        {
            Confirm(delivery.Code);
            return;
        }

        _delivered[delivery.Code] = delivery.Rewards;
        if (_receipts.IsExpected(delivery.Code))
            _receipts.Hear(delivery.Code, isValid: true);
    }

    /// <returns>What a payment has brought; none if the server has not said.</returns>
    private IReadOnlyList<Reward>? Claim(string transactionId)
    {
        if (!_delivered.Remove(transactionId, out var rewards))
            return null;

        Know(transactionId);
        return rewards;
    }

    private void Know(string code)
    {
        _claimed.Add(code);
        _delivered.Remove(code);
        Confirm(code);
    }

    private static void Confirm(string code) => Products.ConfirmDelivery(new DefaultArgs { Parameter = code }).Forget();

    private void Hear(string transactionId, bool isValid)
    {
        ObservabilityToolsWrapper.LogMessageInfo(isValid ? "IAP Receipt is valid! Delivering rewards" : $"IAP Receipt invalid: {transactionId}", screenshot: false, properties: null, CrashReportSeverity.Info);

        // Of a payment that this run of the program knows nothing of, the account here lacks what it has brought.
        if (!_receipts.Hear(transactionId, isValid) && isValid && !_isPaying)
            Account.Fetch().Forget();
    }

    private sealed record Bought(string Section, string ProductId);

    /// <summary>What the metagame server wants to know of a payment.</summary>
    private sealed record Payload(
        [property: JsonPropertyName("o")] string OfferId,
        [property: JsonPropertyName("l")] string LiveOpsMetadata,
        [property: JsonPropertyName("s")] string ServerStack,
        [property: JsonPropertyName("p")] string PlayerId,
        [property: JsonPropertyName("f")] string FirstInstallId);

    [AnalyticsEvent("MetaGameShopClientSetPayload")]
    private sealed record PaymentBegun(string PlayerID, string OfferID, string Stack, string LiveOpsMetadata, string ClientVersion);
}
