/*
 * Checks that sales stay in a store's folder until a server has accepted them. Sell leaves a file
 * there, Report hands over the callback that hears of receipts, and TellNow passes one on at once;
 * the file goes once the callback succeeds. This happens in the background, so the tests poll the
 * folder, a temporary one for each test.
 */
using System.Collections.Concurrent;
using Backend.Shop;
using Game.Account.Routes;

namespace Backend.Tests.Shop;

public sealed class StandInStoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("store").FullName;

    [Fact]
    public void The_next_server_hears_of_all_sales_that_the_last_one_has_missed()
    {
        var store = new StandInStore(_folder);
        // Each attempt fails here, so the twenty sales below must stay on the disk for the next
        // stores.
        store.Report(static _ => Task.FromException(new OperationCanceledException()));
        var receipts = Enumerable.Range(1, 20).Select(price => store.Sell("gems", price, "")).Order().ToArray();
        File.WriteAllText(Path.Combine(_folder, "damaged.json"), "{");

        // Two programs start at the same time, and one of them sells something meanwhile.
        var heard = new ConcurrentBag<string>();
        StandInStore[] next = [new(_folder), new(_folder)];
        Parallel.ForEach(next, store => store.Report(receipt =>
        {
            Assert.Equal("gems", store.Read(receipt)?.Sku);
            heard.Add(receipt);
            return Task.CompletedTask;
        }));
        var last = next[0].Sell("gems", 21, "");
        next[0].TellNow(last);

        // The one file left is damaged.json, which must not keep the sales beside it from being
        // told.
        Assert.True(SpinWait.SpinUntil(() => Directory.GetFiles(_folder) is [_], TimeSpan.FromSeconds(60)));
        // Both stores may tell of the same receipt, hence Distinct. False sorts before true, so
        // the last sale follows the twenty sorted ones.
        Assert.Equal([.. receipts, last], heard.Distinct().OrderBy(receipt => receipt == last).ThenBy(static receipt => receipt));
        Assert.True(SpinWait.SpinUntil(() => receipts.All(receipt => next.All(store => store.Read(receipt) == null)), TimeSpan.FromSeconds(60)));
    }

    /// <summary>The disk with the accounts may be full for a while.</summary>
    [Fact]
    public void A_server_that_can_store_nothing_is_told_again()
    {
        var store = new StandInStore(_folder);
        var times = 0;
        store.Report(_ => ++times == 1 ? Task.FromException(new RequestException(QuenzaCodes.Internal)) : Task.CompletedTask);
        store.TellNow(store.Sell("gems", 1, ""));
        Assert.True(SpinWait.SpinUntil(() => Directory.GetFiles(_folder) is [], TimeSpan.FromSeconds(60)));
        // The first call fails, so there must be a second; a third is tolerated.
        Assert.InRange(times, 2, 3);
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
