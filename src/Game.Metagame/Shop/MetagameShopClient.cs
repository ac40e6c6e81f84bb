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

/// <summary>Buys products from the shop, and requests the player's offers.</summary>
/// <remarks>
/// The price is deducted immediately. The rewards are added only after the server has confirmed, so that players never see them taken away again.
/// After a refusal, the account is reloaded.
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
        Client.Subscribe(IOffers.Received, Take);
        Client.Subscribe(IShop.ReceiptValidated, answer => Hear(answer.Code, isValid: true));
        Client.Subscribe(IShop.Delivered, Take);
        Client.Subscribe(IShop.ReceiptInvalid, answer => Hear(answer.Code, isValid: false));
    }

    /// <summary>Raised with true when a payment begins, and with false when it has ended.</summary>
    public event Action<bool>? IAPTransaction;

    /// <summary>The rewards of purchases that were completed after the program had
    /// ended or lost the connection. The player has not seen them yet.</summary>
    public IReadOnlyList<Reward> News => _isPaying ? [] : [.. _delivered.Where(entry => !_receipts.IsExpected(entry.Key)).SelectMany(static entry => entry.Value)];

    /// <summary>Whether a payment has not been handed over to the store yet. No other payment can begin meanwhile.</summary>
    public bool IsPaying => _isPaying;

    /// <summary>True while the player chooses how to pay. This may take any time.</summary>
    public bool IsAskingForPayment => Payments.IsAsking;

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

    /// <summary>Buys a product, for any currency or real money.</summary>
    /// <param name="location">The place in the game where the product was offered, for analytics.</param>
    /// <exception cref="RequestException">The product is not on sale, the player cannot pay, or the server refused.</exception>
    /// <exception cref="PaymentException">The player cancelled the payment, or it was rejected.</exception>
    public Task<ShopPurchase> Purchase(string location, ShopProduct product) => InFlight.Once(new Bought(product), async () =>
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

    /// <summary>The products that the player has bought and not received yet.</summary>
    public IReadOnlyList<ShopProduct> OnTheirWay => [.. InFlight.Things.OfType<Bought>().Select(static bought => bought.Product)];

    /// <summary>True while this purchase waits for the server or for the player's payment.</summary>
    public bool IsBuying(ShopProduct product) => InFlight.Things.Contains(new Bought(product));

    /// <summary>Lets the player pay real money. Does not wait for the product.</summary>
    /// <param name="offerId">The id of the bought offer; empty if the product is not part of one.</param>
    /// <returns>The id of the transaction.</returns>
    /// <exception cref="PaymentException">The player did not pay, or another payment has not ended yet.</exception>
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

    /// <summary>Marks the rewards in <see cref="News"/> as seen.</summary>
    public void ForgetNews()
    {
        foreach (var transactionId in _delivered.Keys.Where(id => !_receipts.IsExpected(id)).ToArray())
            Claim(transactionId);
    }

    /// <summary>Requests new offers if some have expired or none were ever received. The offers arrive as a push later.</summary>
    public Task FetchOffersIfNeeded() => Shop.OffersExpired || !Shop.HasEverUpdated ? FetchOffers() : Task.CompletedTask;

    public Task FetchOffers() => Offers.GetOfferBundle(new DefaultArgs());

    /// <summary>Requests offers by their name. They replace the previous ones.</summary>
    /// <param name="param">For "roog", the offers for players without enough gems: the number of missing gems.</param>
    /// <returns>False if there are none.</returns>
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

    /// <summary>Finds the present version of a product. A product may have expired or been replaced while the player was looking at it.</summary>
    /// <exception cref="RequestException">The product is no longer sold with these contents or at this price.</exception>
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

        // Only the server knows randomly drawn rewards, and whether a login since the payment has already loaded the rewards.
        var delivered = Claim(transactionId);
        IReadOnlyList<Reward> rewards = delivered != null && product.IsSurprise ? delivered : [.. product.Rewards];
        if (logins == Caches.Logins && !rewards.Any(RandomRewards.NeedsDraw))
        {
            using var _ = Caches.Account.Hold();
            ShopRules.CountPayment(Caches.Account, product.Sku!, Caches.Clock.Now());
            return Give(rewards, ShopCurrency.Zero, ShopRules.Deliver(product, rewards, Caches.Clock.Now()), transactionId);
        }

        Account.Fetch().Forget();
        return Recognize(rewards, transactionId);
    }

    /// <summary>Reloads the subscription. A failure is ignored, as the player has already paid: the next login loads the subscription.</summary>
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

    /// <summary>Receives the offers. The server may have sent them before it received the player's last purchases, which then stay counted.</summary>
    private void Take(DataOfferBundles offers)
    {
        foreach (var bought in OnTheirWay.Where(static product => product is { IsOffer: true, IsIap: false }))
        {
            if (OfferRules.FindDeal(Caches.Account.Offers.Data, bought.ProductId) is { } known && OfferRules.FindDeal(offers, bought.ProductId) is { } listed)
                (listed.Bought, listed.TimesBought) = (known.Bought, known.TimesBought);
        }

        Shop.UpdateCache(offers);
    }

    /// <summary>Receives the rewards of a payment. If the connection was lost
    /// during the payment, only this push tells the player about them.</summary>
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

    /// <returns>The rewards of a payment; null if the server has not sent them.</returns>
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

        // The payment was made before this program was started, so the client's account lacks the rewards.
        if (!_receipts.Hear(transactionId, isValid) && isValid && !_isPaying)
            Account.Fetch().Forget();
    }

    /// <summary>The purchase of a product. The same product can be seen in several ways, such as before and after a new login.</summary>
    private sealed record Bought(ShopProduct Product)
    {
        private (string, string) Key => (Product.Section, Product.ProductId);

        public bool Equals(Bought? other) => other?.Key == Key;
        public override int GetHashCode() => Key.GetHashCode();
    }

    /// <summary>The data that the metagame server receives with a payment.</summary>
    private sealed record Payload(
        [property: JsonPropertyName("o")] string OfferId,
        [property: JsonPropertyName("l")] string LiveOpsMetadata,
        [property: JsonPropertyName("s")] string ServerStack,
        [property: JsonPropertyName("p")] string PlayerId,
        [property: JsonPropertyName("f")] string FirstInstallId);

    [AnalyticsEvent("MetaGameShopClientSetPayload")]
    private sealed record PaymentBegun(string PlayerID, string OfferID, string Stack, string LiveOpsMetadata, string ClientVersion);
}
