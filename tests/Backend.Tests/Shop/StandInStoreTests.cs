using System.Collections.Concurrent;
using Backend.Shop;

namespace Backend.Tests.Shop;

public sealed class StandInStoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("store").FullName;

    [Fact]
    public void The_next_server_hears_of_all_sales_that_the_last_one_has_missed()
    {
        var file = Path.Combine(_folder, "orders.json");
        var store = new StandInStore(file);
        store.Report(static _ => Task.FromException(new OperationCanceledException()));
        var receipts = Enumerable.Range(1, 20).Select(price => store.Sell("gems", price, "")).Order().ToArray();

        var heard = new ConcurrentBag<string>();
        var next = new StandInStore(file);
        next.Report(receipt => Task.Run(() => heard.Add(receipt)));

        Assert.True(SpinWait.SpinUntil(() => File.ReadAllText(file) == "[]", TimeSpan.FromSeconds(60)));
        Assert.Equal(receipts, heard.Order());
        Assert.All(receipts, receipt => Assert.Equal("gems", next.Read(receipt)?.Sku));
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
