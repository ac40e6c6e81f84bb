using System.Collections.Concurrent;
using System.Text.Json;
using Game.Account.Routes;

namespace Backend.Shop;

/// <summary>Replaces a real store without taking money. Each receipt is valid until a server has processed it.</summary>
/// <remarks>Like a real store, it also reports its sales to the server itself, since the client may end before reporting them.</remarks>
/// <param name="folder">Stores the sales that no server has processed yet. Several processes may share it.</param>
public sealed class StandInStore(string? folder = null) : IReceiptValidator
{
    private const string Extension = ".json";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<string, StoreOrder> _orders = [];
    private Func<string, Task>? _tell;

    /// <returns>The receipt, which is also the id of the transaction.</returns>
    public string Sell(string sku, int price, string extendInfo)
    {
        var order = new StoreOrder(Guid.NewGuid().ToString("N"), sku, price, extendInfo);
        Keep(order);
        _orders[order.TransactionId] = order;
        TellUntilStored(order.TransactionId, Patience);
        return order.TransactionId;
    }

    public StoreOrder? Read(string receipt) => _orders.GetValueOrDefault(receipt);

    /// <summary>Reports to a server all future sales, and the stored sales that no server has processed.</summary>
    public void Report(Func<string, Task> tell)
    {
        _tell = tell;
        if (!Directory.Exists(folder))
            return;

        foreach (var order in Directory.GetFiles(folder, $"*{Extension}").Select(Load).OfType<StoreOrder>())
        {
            _orders[order.TransactionId] = order;
            TellUntilStored(order.TransactionId, TimeSpan.Zero);
        }
    }

    /// <summary>Reports a sale to the server at once rather than after the usual delay.</summary>
    public void TellNow(string receipt)
    {
        if (_tell is { } tell)
            Task.Run(() => TryTell(tell, receipt));
    }

    /// <summary>Reports a sale until the server has stored it.</summary>
    private void TellUntilStored(string receipt, TimeSpan delay)
    {
        if (_tell is { } tell)
            Task.Run(Repeat);

        async Task Repeat()
        {
            await Task.Delay(delay).ConfigureAwait(false);
            while (!await TryTell(tell, receipt).ConfigureAwait(false))
                await Task.Delay(Patience).ConfigureAwait(false);
        }
    }

    /// <returns>False if the server could not store the purchase, for instance on a full disk.</returns>
    private async Task<bool> TryTell(Func<string, Task> tell, string receipt)
    {
        if (Read(receipt) == null)
            return true;

        try
        {
            await tell(receipt).ConfigureAwait(false);
        }
        catch (RequestException failure) when (failure.Code == QuenzaCodes.Internal)
        {
            return false;
        }
        catch (Exception exception) when (exception is ObjectDisposedException or OperationCanceledException or RequestException)
        {
            // The server has closed. The sale stays stored for the next one.
            return true;
        }

        _orders.TryRemove(receipt, out _);
        if (folder != null)
            File.Delete(PathOf(receipt));

        return true;
    }

    private string PathOf(string receipt) => Path.Combine(folder!, receipt + Extension);

    private void Keep(StoreOrder order)
    {
        if (folder == null)
            return;

        // Write a draft and rename it: the process may end at any moment, and must not leave half a file.
        Directory.CreateDirectory(folder);
        var draft = Path.Combine(folder, order.TransactionId);
        File.WriteAllText(draft, JsonSerializer.Serialize(order));
        File.Move(draft, PathOf(order.TransactionId));
    }

    /// <returns>Null if another process has reported the sale meanwhile, or the file is damaged.</returns>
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
