/*
 * Plays a hundred short client lives against one long-lived account server and checks that no
 * purchase is lost or invented when a client stops mid-way. Each Life logs in with the token of
 * the one before, starts a few random purchases and is disposed without waiting for them. Server,
 * store and the counters _paid and _shown outlive the lives. After each login the client's account
 * is compared with the server's, and Check recomputes the wallet from delivered payments, packs
 * and chests. The purchases that a life saw completed are added to _shown before it is disposed,
 * and become the least that the next Check must find.
 */
using Backend.Hosting;
using Backend.Shop;
using Backend.Storage;
using Game.Account;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Match.Configuration;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Protos;

namespace Game.Metagame.Tests.Shop;

/// <summary>Clients that end at any moment, while the server goes on.</summary>
public sealed partial class SuddenEndTests : RuntimeTest
{
    private const int Lives = 100;
    private const int StartGold = 3000;
    private const int StartGems = 2000;

    /// <summary>
    /// One ware of each kind: gems bought with money, gold bought with gems and a chest bought with
    /// gems. Check knows their prices and contents as plain numbers, so another ware here needs
    /// another term there.
    /// </summary>
    private static readonly (string Section, string Id)[] Wares = [(ShopSections.SoftCurrency, "gold_small"), (ShopSections.HardCurrency, "gems_small"), (ShopSections.Chests, "shop_chest_1")];

    private readonly StandInStore _store = new();
    private readonly List<string> _faults = [];
    private AccountServer? _server;
    /// <summary>
    /// Counts orders handed to the store, delivered or not. The test ends only when the server has
    /// delivered just as many.
    /// </summary>
    private int _paid;

    /// <summary>The completed purchases that the client has shown to the player.</summary>
    private (int Packs, int Chests) _shown;

    [Fact]
    public void A_program_that_ends_while_its_player_buys_finds_what_the_server_has_and_nothing_is_lost()
    {
        var config = LocalMetagameConfigClient.GetLocalGameConfig();
        var server = _server = new AccountServer(new AccountServerOptions(config) { Receipts = _store, Random = new Dice(), IsForTests = true, Report = (place, fault) => _faults.Add($"{place}: {fault}") });
        _store.Report(server.Settle);
        // Token and id are empty until the first login answers. From then on the token is all that
        // a life takes over from the one before.
        var (random, token, id) = (new RandomSource(11), "", "");
        var compared = 0;
        for (var life = 0; life < Lives; life++)
        {
            // Read before the login, to tell whether a payment was delivered while the client
            // logged in. The first life has no player id to ask for yet.
            var payments = life == 0 ? 0 : CountPayments(server, id);
            // Disposed at the end of each round, which is the sudden end: purchases still under
            // way are left as they are.
            using var program = new Life(server, config, token, Sell);
            (token, id) = (program.Token, program.Account.Player.Data.Id);
            if (life == 0)
                program.Give(server);

            // A payment that the store reports after the login is not in the login's answer, so the accounts can differ then.
            var (paid, belongings) = Look(server, id);
            if (paid == payments)
            {
                Assert.Equal(belongings, Describe(program.Account));
                compared++;
            }

            Check(server, id);
            program.Buy(random);
            // Must come after Buy and before the life is disposed. Check has already run in this
            // round, so these purchases are first demanded in the next one.
            _shown = (_shown.Packs + program.CountShown("gold_small"), _shown.Chests + program.CountShown("shop_chest_1"));
        }

        // The store reports the last payments by itself.
        SpinWait.SpinUntil(() => CountPayments(server, id) == _paid, TimeSpan.FromSeconds(60));
        // SpinUntil only returns false when its minute is over, so this line is what fails the
        // test, and it shows both counts.
        Assert.Equal(_paid, CountPayments(server, id));
        var (packs, chests) = Check(server, id);

        // The number of purchases that complete before the client ends depends on how busy the machine is.
        Assert.True(_paid > 10 && packs > 10 && chests > 10 && compared > 10 && _shown.Packs + _shown.Chests > 0, $"{_paid} payments, {packs} packs of gold and {chests} chests, of which {_shown} were seen; {compared} lives compared");
    }

    public override void Dispose()
    {
        // The server stops before the faults are read, so one that it reports while stopping still
        // fails the test.
        _server?.DisposeAsync().AsTask().Wait();
        base.Dispose();
        Assert.Empty(_faults);
    }

    private string Sell(CorvixProductInfo order)
    {
        _paid++;
        return _store.Sell(order.ProductId, order.Price, order.ExtendInfo);
    }

    /// <summary>Fails if any coin, gem or chest on the server was neither given nor paid for, or if one is missing that the player has seen.</summary>
    private (int Packs, int Chests) Check(AccountServer server, string id)
    {
        // The four values come from one transaction; a payment delivered between separate reads
        // would upset the sum. "is var" matches whatever it is given and only names the account
        // inside the expression, so the default is not reached.
        var (gold, gems, chests, payments) = server.Do(transaction => transaction.Find(id)!.Account is var account
            ? (account.Wallet.Gold, account.Wallet.Gems, account.Chests.Data.ShopChests.Count, CountPayments(transaction, id)) : default).Result;
        // The division rounds down, and the next line multiplies back, so odd amounts show. Gold
        // of 3600 makes 2 packs; with 1 payment and 1 chest the gems must be 2000 + 80 - 40 - 15 =
        // 2025. Gold of 3400 makes 1 pack, and fails because 3300 is expected.
        var packs = (gold - StartGold) / 300;
        Assert.Equal((StartGold + packs * 300, StartGems + payments * 80 - packs * 20 - chests * 15), (gold, gems));
        Assert.True(packs >= _shown.Packs && chests >= _shown.Chests, $"The player was shown {_shown}, and has {(packs, chests)}.");
        return (packs, chests);
    }

    private static int CountPayments(AccountServer server, string id) => server.Do(transaction => CountPayments(transaction, id)).Result;

    /// <summary>
    /// Counts only delivered payments, so one that was sold but not yet settled is left out. The
    /// database hands the count over as a boxed long, which has to be unboxed as long before it can
    /// become an int.
    /// </summary>
    private static int CountPayments(Transaction transaction, string id) =>
        (int)(long)transaction.Database.Find("SELECT COUNT(*) FROM payments WHERE player = ?1 AND is_delivered = 1", id)!;

    /// <summary>The number of delivered payments and the player's belongings at the same moment.</summary>
    private static (int Payments, string Belongings) Look(AccountServer server, string id) =>
        server.Do(transaction => (CountPayments(transaction, id), Describe(transaction.Find(id)!.Account))).Result;

    /// <summary>
    /// Turns the parts to be compared into one text, so a failed comparison shows both accounts in
    /// full. What is not named here is not compared.
    /// </summary>
    private static string Describe(PlayerAccount account) => $"{account.Player.Data} {account.Chests.Data} {account.Inventory.Data} {account.Items.Data}";

    /// <summary>
    /// The fixed seed gives the server the same row of numbers in each run; which purchase draws
    /// which number still depends on timing.
    /// </summary>
    private sealed class Dice() : Random(1);

    /// <summary>One run of a client, from its start to its sudden end.</summary>
    private sealed partial class Life : IDisposable
    {
        [Dependency] private static partial ILogin Logins { get; }
        [Dependency] private static partial ILoadouts Loadouts { get; }
        [Dependency] private static partial MetagameShopClient Shop { get; }

        /// <summary>
        /// Each life has an empty folder of its own, so nothing that a former client wrote to disk
        /// can help the next one.
        /// </summary>
        private readonly Runtime _runtime = new(new RuntimeOptions { PersistentFolder = Directory.CreateTempSubdirectory("life").FullName });
        private readonly StandInPayments _payments;
        private readonly MetagameClient _client;
        private readonly MetagameCacheCollection _caches;
        /// <summary>
        /// Holds each purchase begun in this life, finished or not. CountShown reads it while the
        /// life still runs.
        /// </summary>
        private readonly List<(string Id, Task Purchase)> _purchases = [];

        /// <summary>
        /// Returns only when the player is logged in and the caches are filled. The services are
        /// set before the client connects, and the caches are built after the login, whose answer
        /// fills them. Everything happens inside the runtime's scope, which the static dependencies
        /// are resolved in.
        /// </summary>
        public Life(AccountServer server, ConfigGameInfo config, string token, Func<CorvixProductInfo, string> sell)
        {
            using var scope = _runtime.Enter();
            _payments = new StandInPayments(order => Task.FromResult(sell(order)), server.Settle);
            _runtime.Set(new TimeSourcesData());
            _runtime.Set<IPayments>(_payments);
            _runtime.Set<IMetagameDialer>(new LocalDialer(server.Accept, server.AcceptChat));
            _client = new MetagameClient("localhost");
            _runtime.Set<IMetagameClient>(_client);
            _client.Connect();
            Until(() => _client.IsConnected);
            var login = Logins.Authenticate(new AuthenticatePlayerArgs { AccessToken = token });
            Until(() => login.IsCompleted);
            Token = login.Result.Token;
            _caches = new MetagameCacheCollection(new PlayerAccount(new MetagameConfigCollection(config, new SafeClock().Now())), new SafeClock());
            _caches.Serve();
            _caches.Fill(login.Result, isFirst: true);
            ListensAttribute.MakeAll();
        }

        public string Token { get; }
        public PlayerAccount Account => _caches.Account;

        /// <summary>
        /// Brings the client and the server to the same start, since the first comparison follows
        /// at once. The difference to the target is earned, so a wallet with 500 gold gets 2500 and
        /// ends at exactly 3000, the figure that Check counts from.
        /// </summary>
        public void Give(AccountServer server)
        {
            var id = Account.Player.Data.Id;
            Fill(Account);
            server.Do(transaction =>
            {
                Fill(transaction.Find(id)!.Account);
                return true;
            }).Wait();

            static void Fill(PlayerAccount account)
            {
                account.Wallet.EarnGold(StartGold - account.Wallet.Gold);
                account.Wallet.EarnGems(StartGems - account.Wallet.Gems);
            }
        }

        /// <summary>Buys a few things; the client may end at any moment of it.</summary>
        public void Buy(RandomSource random)
        {
            using var scope = _runtime.Enter();
            // One to three purchases.
            for (var purchases = 1 + random.Next(3); purchases > 0; purchases--)
            {
                var (section, id) = Wares[random.Next(Wares.Length)];
                // Set before the purchase begins, so that each payment can take another of the
                // four courses.
                _payments.Course = (PaymentCourse)random.Next(4);
                var purchase = Shop.Purchase("test", ShopRules.Find(Account, section, id)!);
                // Reading the exception marks it as observed. Nobody awaits these tasks, and many
                // may fail when the client ends.
                purchase.ContinueWith(static ended => ended.Exception, TaskScheduler.Default);
                _purchases.Add((id, purchase));
                // Runs none to five frames, each of no time or half a second. With none, the next
                // purchase or the end of the client comes before this one could move on.
                for (var frames = random.Next(6); frames > 0; frames--)
                {
                    _runtime.Frame(random.Next(2) * 0.5);
                    Thread.Yield();
                }
            }
        }

        /// <remarks>Who buys a thing again that is still on its way waits for the same purchase.</remarks>
        public int CountShown(string id) => _purchases.Distinct().Count(entry => entry.Id == id && entry.Purchase.IsCompletedSuccessfully);

        /// <summary>
        /// The client is disposed inside the runtime's scope, then the runtime, and the folder
        /// last, when the runtime no longer uses it.
        /// </summary>
        public void Dispose()
        {
            using (_runtime.Enter())
                _client.Dispose();

            _runtime.Dispose();
            Directory.Delete(_runtime.Options.PersistentFolder, recursive: true);
        }

        /// <summary>
        /// Runs a frame before each look at the condition, because the client only moves on in
        /// frames. The frames take no game time, and the test fails after a minute of real time.
        /// </summary>
        private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
            () =>
            {
                _runtime.Frame(0);
                return isSo();
            },
            TimeSpan.FromSeconds(60)));
    }
}
