using System.Collections.Concurrent;
using System.Text.Json;
using Game.Account.Routes;

namespace Backend.Shop;

/// <summary>Stands in for a store that takes real money. It takes none, and knows the receipts that it gave out.</summary>
/// <remarks>Like a real one, it tells the server of its sales by itself as well, since players' programs may end before they do.</remarks>
/// <param name="file">Keeps the sales of which the server has yet to hear, for the next time.</param>
public sealed class StandInStore(string? file = null) : IReceiptValidator
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<string, StoreOrder> _orders = [];
    private readonly Dictionary<string, StoreOrder> _untold = [];
    private readonly Lock _writing = new();
    private Func<string, Task>? _tell;

    /// <returns>The receipt, which also names the transaction.</returns>
    public string Sell(string sku, int price, string extendInfo)
    {
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), sku, price, extendInfo);
        _orders[order.TransactionId] = order;
        if (_tell == null)
            return order.TransactionId;

        Keep(() => _untold.Add(order.TransactionId, order));
        Task.Run(() => Tell(order.TransactionId, Patience));
        return order.TransactionId;
    }

    public StoreOrder? Read(string receipt) => _orders.GetValueOrDefault(receipt);

    /// <summary>Tells a server of all sales from now on, and of those of which none has heard.</summary>
    public void Report(Func<string, Task> tell)
    {
        var untold = file != null && File.Exists(file) ? JsonSerializer.Deserialize<StoreOrder[]>(File.ReadAllText(file)) ?? [] : [];
        foreach (var order in untold)
            _orders[order.TransactionId] = _untold[order.TransactionId] = order;

        _tell = tell;
        foreach (var order in untold)
            Task.Run(() => Tell(order.TransactionId, TimeSpan.Zero));
    }

    /// <summary>Tells the server of a sale before its time.</summary>
    public void TellNow(string receipt)
    {
        if (_tell != null && _orders.ContainsKey(receipt))
            Task.Run(() => Tell(receipt, TimeSpan.Zero));
    }

    private async Task Tell(string receipt, TimeSpan delay)
    {
        await Task.Delay(delay).ConfigureAwait(false);
        try
        {
            await _tell!(receipt).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is ObjectDisposedException or OperationCanceledException or RequestException)
        {
            // The server has closed; the next one will hear of it.
            return;
        }

        Keep(() => _untold.Remove(receipt));
    }

    private void Keep(Action change)
    {
        lock (_writing)
        {
            change();
            if (file == null)
                return;

            // The program may end at any moment, and could not read half of a file.
            var draft = file + ".new";
            File.WriteAllText(draft, JsonSerializer.Serialize(_untold.Values));
            File.Move(draft, file, overwrite: true);
        }
    }
}
