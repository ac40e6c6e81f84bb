using Game.Account.Shop;
using Game.Platform.Reporting;
using Game.Platform.Texts;

namespace Game.Metagame.Shop;

/// <summary>Starts payments in real money, and reports them to the attribution service.</summary>
public sealed partial class IAPSystem
{
    private const string Unnamed = "通用产品";
    private const int Hundredths = 100;
    private const int MaxPriceOfLowTier = 38;
    private const int MaxPriceOfMiddleTier = 142;

    private readonly HashSet<string> _counted = [];
    private bool _hasPaid;

    [Dependency] private static partial IPayments Payments { get; }
    [Dependency] private static partial IAttribution? Attribution { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <inheritdoc cref="IPayments.IsAsking"/>
    public bool IsAsking => Payments.IsAsking;

    private MetagameStoreConfig Store => Caches.Account.Config.StoreConfig;

    /// <param name="payload">Sent to the metagame server as JSON.</param>
    /// <returns>The id of the transaction.</returns>
    /// <exception cref="PaymentException">The player did not pay.</exception>
    public Task<string> Buy<T>(string sku, T payload)
    {
        var product = CreateCorvixProductInfo(sku, JsonText.Write(payload));
        ObservabilityToolsWrapper.LogMessageInfo($"[IAPSystem] ProductInfo created with orderNo: {product.OrderNo}", screenshot: false, properties: null, CrashReportSeverity.Info);
        return Payments.Pay(product);
    }

    public CorvixProductInfo CreateCorvixProductInfo(string sku, string payload)
    {
        var info = Store.GetIapProductInfo(sku);
        return new CorvixProductInfo(Guid.NewGuid().ToString("N"), sku, info?.Name ?? Unnamed, info?.Description ?? Unnamed, Store.GetIapPrice(sku), 1, payload);
    }

    /// <summary>Reports a successful payment.</summary>
    public void SendAdjustLogs(string sku, string transactionId)
    {
        if (Attribution == null || sku.Length == 0)
            return;

        if (!_hasPaid && !Caches.PlayerCache.IsPayingUser)
            Attribution.Log(PurchaseEvent.First);

        _hasPaid = true;
        var isSubscription = sku.Contains("subscription", StringComparison.Ordinal);
        if (sku.Contains("contextualoffer90", StringComparison.Ordinal))
            Attribution.Log(PurchaseEvent.ContextualOffer);
        else if (!isSubscription)
            Attribution.Log(PurchaseEvent.Purchase, PurchaseEvent.GenericA, PurchaseEvent.GenericB);
        else if (Caches.Account.Subscription.Data.ExpiresAt == 0)
            Attribution.Log(PurchaseEvent.GenericA, PurchaseEvent.GenericB);

        if (!isSubscription)
            Attribution.Log(GetTier(Store.GetIapPrice(sku) / Hundredths));

        if (_counted.Add(transactionId))
            Attribution.Log(PurchaseEvent.Transaction);
    }

    private static PurchaseEvent GetTier(int price) => price switch
    {
        <= MaxPriceOfLowTier => PurchaseEvent.LowTier,
        <= MaxPriceOfMiddleTier => PurchaseEvent.MiddleTier,
        _ => PurchaseEvent.HighTier,
    };
}

/// <summary>The kinds of payments that are counted.</summary>
public enum PurchaseEvent
{
    First,
    ContextualOffer,
    Purchase,
    GenericA,
    GenericB,
    LowTier,
    MiddleTier,
    HighTier,
    Transaction,
}

/// <summary>Counts events by the advertisement that has brought the player to the game (attribution).</summary>
public interface IAttribution
{
    void Log(params ReadOnlySpan<PurchaseEvent> events);

    /// <summary>Reports that the player's first character has reached this level.</summary>
    void LogCharacterLevel(int level);
}
