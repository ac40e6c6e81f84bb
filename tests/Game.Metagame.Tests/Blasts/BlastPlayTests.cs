using Backend.Blasts;
using Backend.Hosting;
using Backend.Shop;
using Game.Account.Blasts;
using Game.Account.Shop;
using Game.Match.Configuration;
using Game.Metagame.Blasts;
using Game.Metagame.Shop;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Tests.Blasts;

public sealed partial class BlastPlayTests : BothSidesTest
{
    private readonly List<MetagameBlastCache.UpdateReason> _news = [];
    private readonly StandInStore _store = new();

    public BlastPlayTests()
    {
        Config.MergeFrom(LocalMetagameConfigClient.GetLocalGameConfig());
        Config.ConfigAbTests.Defaults["blast_enabled"] = "true";
        // The same _store sells here and is given to the server for its receipts in Configure.
        // Server is looked up only when a receipt is settled, since it doesn't exist before Login.
        Runtime.Set<IPayments>(new StandInPayments(order => Task.FromResult(_store.Sell(order.ProductId, order.Price, order.ExtendInfo)), receipt => Server.Settle(receipt)) { Course = PaymentCourse.Paid });
    }

    [Dependency] private static partial MetagameBlastClient Blasts { get; }
    [Dependency] private static partial MetagameShopClient Shop { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private MetagameBlastCache Cache => Caches.BlastCache;

    [Fact]
    public void A_player_gets_through_all_boards_to_the_grand_prize()
    {
        Begin();

        var (flips, prizes) = (0, 0);
        while (Cache.HasActiveBlast)
        {
            if (Cache.PlayerNeedsPicks)
                Wait(Blasts.ExitBoard());

            if (Cache.Blast!.CurrentBoard.Entered != true)
                Wait(Blasts.EnterBoard());

            var board = Cache.Blast.GetCurrentBoard()!;
            // The test's own count must match the board, also after the board was left and entered
            // again. Places are numbered from 1 and flipped in order, so after three flips the
            // fourth place is next.
            Assert.Equal(flips, board.SymbolsFlipped.Count);
            var answer = Wait(Blasts.FlipSymbol(flips + 1)).Answer;
            prizes += answer.Symbol.Type == BlastExtension.JackpotSymbol ? 1 : 0;
            // A jackpot finishes a board, so counting starts again at 0 for the next one. In the
            // end there must be one jackpot for each board.
            flips = answer.Symbol.Type == BlastExtension.JackpotSymbol ? 0 : flips + 1;
            Wait(Blasts.Follow(answer.NextAction));
            Agree();
        }

        Assert.Equal(Cache.Blast!.Boards.Count, prizes);
    }

    [Fact]
    public void Picks_are_sold_as_long_as_there_is_a_blast()
    {
        Begin();
        Wait(Blasts.EnterBoard());
        // The product is kept from the time when the blast was active, so that it can still be
        // bought after the end. That purchase must fail and leave the picks at the 20 gained
        // before.
        var (picks, product) = (Cache.Blast!.Picks, Cache.Product!);
        Assert.Null(Buy(product));
        Assert.Equal(picks + 20, Cache.Blast!.Picks);
        Agree();

        // The blast ends while the player pays.
        Wait(Cache.GetRemainingTime() + 1);
        Assert.NotNull(Buy(product));
        Assert.Equal(picks + 20, Cache.Blast!.Picks);
        Agree();
    }

    [Fact]
    public void Time_ends_a_blast_once()
    {
        Cache.UpdateCache(new GetBlastsResponse { Blasts = { new Blast { Id = "7", Scheduling = new BlastScheduling { EndDate = (ulong)Now + 10 } } } });
        // Observing starts after the update, so its own news is not counted. Nothing may come
        // after 9 seconds, one notice at the tenth, and no other in the 100 seconds after.
        Cache.AddCacheObserverCallback(cache => _news.Add(cache.CacheUpdateReason));
        Wait(9);
        Assert.Empty(_news);
        Wait(1);
        Wait(100);
        Assert.Equal([MetagameBlastCache.UpdateReason.BlastTimeFinished], _news);
    }

    /// <summary>Logs in a player with gems, and waits for a blast.</summary>
    private void Begin()
    {
        Login();
        Change(static account => account.Wallet.EarnGems(10_000));
        Wait(Blasts.GetBlasts());
        // If no blast is running, a day passes and the server is asked again, because the client
        // learns of new blasts from GetBlasts.
        Patience.Until(() => Cache.HasActiveBlast && Cache.GetRemainingTime() > 0, () =>
        {
            Wait(24 * 60 * 60);
            Wait(Blasts.GetBlasts());
        });
    }

    /// <returns>The reason why the purchase failed; null if it succeeded.</returns>
    private Exception? Buy(ShopProduct product)
    {
        // A task's Exception is also null while it runs, so it means success only after Finish.
        var purchase = Shop.Purchase("blast", product);
        Finish(purchase);
        return purchase.Exception;
    }

    protected override AccountServerOptions Configure(AccountServerOptions options) => options with { Receipts = _store, Plans = [JsonParser.Default.Parse<BlastPlan>(Assets.LoadText("blast"))] };
}
