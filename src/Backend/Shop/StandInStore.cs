using System.Collections.Concurrent;

namespace Backend.Shop;

/// <summary>Stands in for a store that takes real money. It takes none, and knows the receipts that it gave out.</summary>
public sealed class StandInStore : IReceiptValidator
{
    private readonly ConcurrentDictionary<string, StoreOrder> _orders = [];

    /// <returns>The receipt, which also names the transaction.</returns>
    public string Sell(string sku, int price, string extendInfo)
    {
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), sku, price, extendInfo);
        _orders[order.TransactionId] = order;
        return order.TransactionId;
    }

    public StoreOrder? Read(string receipt) => _orders.GetValueOrDefault(receipt);
}
