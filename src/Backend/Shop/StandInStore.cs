using System.Collections.Concurrent;
using System.Text.Json;
using Game.Account.Routes;

namespace Backend.Shop;

/// <summary>Stands in for a store that takes real money. It takes none, and knows the receipts that it gave out until a server has heard of them.</summary>
/// <remarks>Like a real one, it tells the server of its sales by itself as well, since players' programs may end before they do.</remarks>
/// <param name="folder">Keeps each sale of which the server has yet to hear, for the next time. Several programs may share it.</param>
public sealed class StandInStore(string? folder = null) : IReceiptValidator
{
    private const string Extension = ".json";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<string, StoreOrder> _orders = [];
    private Func<string, Task>? _tell;

    /// <returns>The receipt, which also names the transaction.</returns>
    public string Sell(string sku, int price, string extendInfo)
    {
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), sku, price, extendInfo);
        Keep(order);
        _orders[order.TransactionId] = order;
        TellSoon(order.TransactionId, Patience);
        return order.TransactionId;
    }

    public StoreOrder? Read(string receipt) => _orders.GetValueOrDefault(receipt);

    /// <summary>Tells a server of all sales from now on, and of those of which none has heard.</summary>
    public void Report(Func<string, Task> tell)
    {
        _tell = tell;
        if (!Directory.Exists(folder))
            return;

        foreach (var order in Directory.GetFiles(folder, $"*{Extension}").Select(Load).OfType<StoreOrder>())
        {
            _orders[order.TransactionId] = order;
            TellNow(order.TransactionId);
        }
    }

    /// <summary>Tells the server of a sale before its time.</summary>
    public void TellNow(string receipt) => TellSoon(receipt, TimeSpan.Zero);

    private void TellSoon(string receipt, TimeSpan delay)
    {
        if (_tell is { } tell)
            Task.Run(() => Tell(tell, receipt, delay));
    }

    private async Task Tell(Func<string, Task> tell, string receipt, TimeSpan delay)
    {
        await Task.Delay(delay).ConfigureAwait(false);
        while (Read(receipt) != null)
        {
            try
            {
                await tell(receipt).ConfigureAwait(false);
            }
            catch (RequestException failure) when (failure.Code == QuenzaCodes.Internal)
            {
                // Its disk may be full for a while.
                await Task.Delay(Patience).ConfigureAwait(false);
                continue;
            }
            catch (Exception exception) when (exception is ObjectDisposedException or OperationCanceledException or RequestException)
            {
                // The server has closed; the next one will hear of it.
                return;
            }

            _orders.TryRemove(receipt, out _);
            if (folder != null)
                File.Delete(PathOf(receipt));
        }
    }

    private string PathOf(string receipt) => Path.Combine(folder!, receipt + Extension);

    private void Keep(StoreOrder order)
    {
        if (folder == null)
            return;

        // The program may end at any moment, and could not read half of a file.
        Directory.CreateDirectory(folder);
        var draft = Path.Combine(folder, order.TransactionId);
        File.WriteAllText(draft, JsonSerializer.Serialize(order));
        File.Move(draft, PathOf(order.TransactionId));
    }

    /// <returns>None when another program has told of it meanwhile, or the file is damaged.</returns>
    private static StoreOrder? Load(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<StoreOrder>(File.ReadAllText(path));
        }
        catch (Exception exception) when (exception is IOException or JsonException)
        {
            return null;
        }
    }
}
