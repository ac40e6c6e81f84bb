/*
 * Checks what a transaction promises its callers: if it throws, its payments, pushes and
 * once-marks are undone, and data that was changed without Touch is refused. It also checks the
 * order in which the server works off what is waiting. Pay changes gold in the way the server
 * accepts, and the second test contrasts it with a change that leaves out Touch.
 */
using Backend.Storage;
using Game.Account.Routes;
using Protos;

namespace Backend.Tests.Hosting;

public sealed class TransactionTests : ServerTest
{
    private static readonly Push<DefaultAnswer> News = new("test.news");

    [Fact]
    public async Task What_fails_has_not_happened()
    {
        var (ann, bob) = (await Login(), await Login());
        await Refuses(() => Server.Do<bool>(transaction =>
        {
            Pay(transaction.Find(ann.Id)!, 5);
            transaction.Send(bob.Id, News, new DefaultAnswer { Code = "early" });
            // Once is true at the first use of a key. The mark made here goes with the failed
            // transaction, so the next one finds "gift" new again.
            Assert.True(transaction.Once("gift"));
            throw new RequestException(QuenzaCodes.Conflict);
        }));

        await Server.Do(transaction =>
        {
            // Still the 50 from the login, so the 5 paid above are gone. Later, 50 + 7 = 57 and 50
            // + 8 = 58.
            Assert.Equal(50u, transaction.Find(ann.Id)!.Account.Player.Data.Gold);
            Pay(transaction.Find(ann.Id)!, 7);
            Pay(transaction.Find(bob.Id)!, 8);
            transaction.Send(bob.Id, News, new DefaultAnswer { Code = "paid" });
            return transaction.Once("gift") && !transaction.Once("gift") ? true : throw new InvalidOperationException();
        });

        Assert.Equal((57u, 58u), (await GoldOf(ann), await GoldOf(bob)));
        Assert.Equal("paid", Assert.Single(await bob.Hear(News)).Code);
        Assert.Empty(await ann.Hear(News));
    }

    [Fact]
    public async Task Changes_that_nobody_tells_of_are_noticed()
    {
        var ann = await Login();
        var fault = await Assert.ThrowsAsync<InvalidOperationException>(() => ann.Change(static account => account.Player.Data.Gold++));
        Assert.Contains("DataPlayer", fault.Message, StringComparison.Ordinal);
    }

    [Fact]
    public async Task Requests_take_turns_with_timers_that_are_due_for_all_players()
    {
        using var start = new ManualResetEventSlim();
        var order = new List<string>();
        var world = await Server.Do(transaction =>
        {
            for (var i = 0; i < 3; i++)
                transaction.World.Later(1, _ => order.Add("timer"), isForAll: true);

            return transaction.World;
        });
        // Occupies the server until start is set, so that the timers fall due and the request
        // queues up before any of them runs. The minute keeps a failed test from hanging.
        var waiting = Server.Do(_ => start.Wait(TimeSpan.FromMinutes(1)));
        Wait(1);
        var request = world.Do(_ =>
        {
            order.Add("request");
            return true;
        }, "10.0.0.1");
        start.Set();
        await Task.WhenAll(waiting, request);
        // The request can finish before the last two timers, so their number is awaited.
        await Patience.Until(() => Server.Do(_ => order.Count == 4));
        Assert.Equal(["timer", "request", "timer", "timer"], order);
    }

    private static Task<uint> GoldOf(TestPlayer player) => player.Look(static account => account.Player.Data.Gold);

    private static void Pay(Participant player, uint gold)
    {
        player.Account.Player.Data.Gold += gold;
        player.Account.Player.Touch();
    }
}
