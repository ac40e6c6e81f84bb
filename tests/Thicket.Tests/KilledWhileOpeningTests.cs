/*
 * Opens chests with a client that ends after a random number of frames, and checks that each chest
 * pays once and that one not kept comes back with the same content. A Life is one run of the
 * client: its constructor connects, logs in and fills the caches, and Dispose ends it whatever it
 * is doing. The server, the token, the player's id and the faults belong to the test and outlive
 * each Life. The first Life must therefore come before Look, which reads or changes the account on
 * the server.
 */
using Backend.Chests;
using Backend.Hosting;
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Connection;
using Game.Account.Shop;
using Game.Match.Configuration;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens.Ads;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Tests;
using Protos;

namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed partial class KilledWhileOpeningTests : IAsyncDisposable
{
    private const int Deaths = 100;

    /// <summary>The longest run of the client in frames. About half of it is enough to see everything in a chest.</summary>
    private const int LongestLife = 400;

    /// <summary>
    /// The fixed seed gives the same row of random numbers each time the test runs.
    /// </summary>
    private readonly Random _random = new(3);
    private readonly List<string> _faults = [];
    private AccountServer? _server;
    /// <summary>
    /// Each login stores its token here and the next Life logs in with it, so all runs play the
    /// same account.
    /// </summary>
    private string _token = "";
    private string _id = "";

    /// <summary>The least and the most gold in one chest. The range is so small that the gold of two chests cannot come from one.</summary>
    private (int Min, int Max) _gold;

    [Fact]
    public void Who_opens_chests_while_his_program_dies_again_and_again_gets_each_of_them_once()
    {
        using (var first = new Life(this))
            first.Furnish();

        // Gold and chests are those at the login of the run before, and shown is the gold its
        // client had at the end. The first values fit what Furnish leaves: no gold and 100 chests.
        var (gold, chests, shown) = (0, Deaths, 0);
        var (loot, hasThrownBack) = ("", false);
        var (kept, returned) = (0, 0);
        for (var i = 0; i < Deaths; i++)
        {
            using var life = new Life(this);
            // A run opens a single chest, so the run before can have used up one at most.
            var opened = chests - life.Chests;
            Assert.InRange(opened, 0, 1);
            // Without an opened chest both bounds are 0, so the gold must not have changed. With
            // one, the gain must lie in the range of a single chest.
            Assert.InRange(life.Gold - gold, _gold.Min * opened, _gold.Max * opened);
            Assert.True(life.Gold >= shown, $"The player was shown {shown} gold, and has {life.Gold}.");
            // The client's account after the login must read the same as the server's.
            Assert.Equal(Look(Describe), life.Belongings);

            // A chest that was not kept still has the content that the player has seen.
            var found = Look(FindLoot);
            // The loot was read at the login of the run before, and is empty if no chest was open
            // by then. After a further draw the server may hold other content, so nothing is
            // compared.
            if (opened == 0 && !hasThrownBack && loot.Length > 0)
            {
                Assert.Equal(loot, found);
                returned++;
            }

            (gold, chests, kept, loot) = (life.Gold, life.Chests, kept + opened, found);
            // Comes after the values above are stored, so that the next run can measure what this
            // one has changed.
            hasThrownBack = life.Play(_random.Next(LongestLife), _random);
            shown = life.Gold;
        }

        Assert.Empty(_faults);
        // Makes sure that the test has seen both cases. If nearly all runs ended too early, or
        // none did, the checks in the loop would show little.
        Assert.True(kept > 5 && returned > 3, $"{kept} chests were opened, {returned} came back.");
    }

    [Fact]
    public void A_chest_goes_its_whole_way_and_the_next_start_finds_it_so()
    {
        var (kept, left) = ("", "");
        using (var life = new Life(this))
        {
            // This Life only logs in, which creates the server and the player. The account is then
            // changed on the server, and the next Life loads it.
            Assert.True(Look(static account =>
            {
                CharacterRules.Earn(account, "cat", 1);
                account.Chests.Data.MatchChests[0] = new DataChest { Type = "chest_1", League = 1, AdsLeft = 1 };
                account.Chests.Data.MatchChests[1] = new DataChest { Type = "chest_2", League = 1 };
                account.Chests.Touch();
                account.Subscription.Data.ExpiresAt = uint.MaxValue;
                account.Subscription.Touch();
                account.Wallet.EarnGems(500);
                Life.Offer(account);
                return true;
            }));
        }

        using (var life = new Life(this))
        {
            life.Unlock();
            var gold = life.Gold;
            // The gold must not change while the content is merely shown. Only keeping it pays,
            // which the next check confirms.
            Assert.Equal(gold, life.OpenEarly(out var drawn));
            Assert.NotEqual(gold, life.Gold);
            Assert.Equal(2, drawn);
            (kept, left) = (life.Belongings, Look(Describe));
        }

        // Compares the client's account with the server's at the end of the run. The next Life
        // must then find the same after its login.
        Assert.Equal(left, kept);
        using (var life = new Life(this))
            Assert.Equal(kept, life.Belongings);

        Assert.Empty(_faults);
    }

    public async ValueTask DisposeAsync() => await (_server?.DisposeAsync() ?? ValueTask.CompletedTask);

    private static string Describe(PlayerAccount account) => $"{account.Player.Data} {account.Chests.Data} {account.Inventory.Data} {account.Items.Data}";

    /// <summary>
    /// Runs the function in a transaction of the server and blocks until the result is there. It
    /// can also change the account, and such functions return true only because a result is needed.
    /// </summary>
    private T Look<T>(Func<PlayerAccount, T> look) => _server!.Do(transaction => look(transaction.Find(_id)!.Account)).Result;

    /// <summary>The content of opened chests that the server stores until the player keeps it or draws again.</summary>
    private static string FindLoot(PlayerAccount account) => string.Join('\n', account.Get<ChestRecord>().Data.Opened.Values);

    /// <summary>One run of the client.</summary>
    private sealed partial class Life : ScreenTest
    {
        /// <summary>
        /// Bounds the loops that wait for an answer, so that a missing one ends in a failed check
        /// and not in an endless loop.
        /// </summary>
        private const int MostFrames = 6000;

        [Dependency] private static partial ILogin Logins { get; }

        private readonly KilledWhileOpeningTests _test;
        private readonly MetagameClient _client;
        private readonly MetagameCacheCollection _caches;

        public Life(KilledWhileOpeningTests test)
        {
            (_test, _client) = (test, new MetagameClient("localhost"));
            // Read for its effect only, before the caches are taken from the runtime.
            _ = Account;
            _caches = Runtime.Get<MetagameCacheCollection>();
            // Only the first Life creates the server. The later ones connect to the same one, and
            // the faults it reports are collected for the check at the end of each test.
            test._server ??= new AccountServer(new AccountServerOptions(Configure()) { Random = new Random(5), Report = (place, fault) => test._faults.Add($"{place}: {fault}") });
            Runtime.Set<IMetagameDialer>(new LocalDialer(test._server.Accept, test._server.AcceptChat));
            Runtime.Set<IMetagameClient>(_client);
            _client.Connect();
            Until(() => _client.IsConnected);
            var login = Logins.Authenticate(new AuthenticatePlayerArgs { AccessToken = test._token });
            // The login needs frames to go on, so it is not awaited. Its result is read only after
            // this wait.
            Until(() => login.IsCompleted);
            (test._token, test._id) = (login.Result.Token, login.Result.DataPlayer.Id);
            // The client's account needs the offer as well. The server's account gets it in the
            // preparation of each test.
            Offer(_caches.Account);
            _caches.Fill(login.Result, isFirst: true);
            // Play and OpenEarly know no warning before a further draw, so it is turned off.
            PlayerPreferences.DrawsAgainUnwarned = true;
        }

        public int Gold => _caches.PlayerCache.Gold;
        public int Chests => _caches.ChestCache.ShopChests.Count;
        public string Belongings => Describe(_caches.Account);

        public void Furnish()
        {
            var coins = _caches.ChestCache.GetChestPopupInfo("chest_1", 1).Coins;
            _test._gold = (coins.Min, coins.Max);
            // With a range of 60 to 100, for example, two chests would bring at least 120, which
            // no single one can.
            Assert.True(coins.Min * 2 > coins.Max);
            Assert.True(_test.Look(static account =>
            {
                CharacterRules.Earn(account, "cat", 1);
                // One chest for each run is enough, since a run uses up one at most. So Play
                // always finds a first chest.
                ShopChestRules.Add(account, "chest_1", Deaths);
                // The test starts to count from 0 gold.
                account.Wallet.SpendGold(account.Wallet.Gold);
                Offer(account);
                return true;
            }));
        }

        /// <summary>Opens a chest, taps at random, keeps the content or draws again, sometimes loses the connection, and ends at any moment.</summary>
        /// <returns>Whether the player has drawn again.</returns>
        public bool Play(int frames, Random random)
        {
            var hasThrownBack = false;
            var ceremony = SampleScreens.Open<OpenChestViewController>(_caches.Account, new ChestOpening(_caches.ChestCache.ShopChests[0], "test"));
            // Ends when the frames are used up or when the opening screen is gone because the
            // content was kept. In the first case the caller disposes the client in the middle of
            // whatever it was doing.
            for (; frames > 0 && ceremony.ViewSceneObject.Exists(); frames--)
            {
                Thread.Yield();
                Wait(1 / 60.0);
                // Happens in one of 300 frames on average, so many runs keep their connection.
                if (random.Next(300) == 0)
                    _client.ForceDisconnect();

                // The player acts in about one of five frames, which leaves the others for
                // animations and answers.
                if (random.Next(5) > 0)
                    continue;

                if (Top == ceremony)
                    Find<Button>("screen").Click();
                else if (Top is GachaSummaryScreenViewController { CanReRoll: true } && random.Next(3) == 0)
                    (hasThrownBack, _) = (true, Press("reroll"));
                else if (Top is GachaSummaryScreenViewController)
                    Press("keep");
            }

            return hasThrownBack;
        }

        /// <summary>Unlocks one chest, makes it ready sooner by an ad, and queues the other one behind it.</summary>
        public void Unlock()
        {
            Look(0);
            Tap("unlock");
            // Remembered before the ad, because the ad counts only if it moves this time forward.
            var before = _caches.ChestCache.MatchChests[0].UnlockTimestamp;
            Tap("ad");
            // Waits for the server's answer to the ad, and closes the ad's popup once it is over.
            for (var i = 0; i < MostFrames && _caches.ChestCache.MatchChests[0].UnlockTimestamp >= before; i++)
            {
                Live();
                if (Top is AdPopupViewController { IsOver: true })
                    GoBack();
            }

            // Also fails if the loop above ran out of frames.
            Assert.True(_caches.ChestCache.MatchChests[0].UnlockTimestamp < before);
            GoBack();
            // The second chest can be queued here because the first one is still being unlocked.
            Look(1);
            Tap("queue");
            Assert.True(_caches.ChestCache.MatchChests[1].QueueTimestamp > 0);
            GoBack();
        }

        /// <summary>Opens the first chest for gems, draws again once, and keeps that content.</summary>
        /// <returns>The player's gold before the content was kept.</returns>
        public int OpenEarly(out int draws)
        {
            Look(0);
            Tap("open");
            draws = 1;
            var gold = Gold;
            // Runs until the slot is empty, which is the sign that the content was kept.
            for (var i = 0; i < MostFrames && _caches.ChestCache.MatchChests[0] is { IsNull: false }; i++)
            {
                Live();
                if (Top is OpenChestViewController)
                    Find<Button>("screen").Click();
                else if (Top is GachaSummaryScreenViewController)
                {
                    // Read again each time the summary is on top, so the last value is the gold
                    // just before the content is kept.
                    gold = Gold;
                    // The first summary raises draws to 2 and asks for other content. From then on
                    // the content is kept, so draws ends at 2.
                    if (draws == 1)
                        draws++;
                    else
                    {
                        Press("keep");
                        continue;
                    }

                    Press("reroll");
                }
            }

            return gold;
        }

        /// <summary>Runs a frame and waits a little. The server answers in real time, and a faster client would take it for disconnected.</summary>
        private void Live()
        {
            Thread.Sleep(2);
            Wait(1 / 60.0);
        }

        private void Look(int slot)
        {
            SampleScreens.Open<ChestPopupViewController>(_caches.Account, new ChestGlance(_caches.ChestCache.MatchChests[slot], "test"));
            Wait(1);
        }

        public override void Dispose()
        {
            // The client goes first, while the runtime of the base class still exists.
            _client.Dispose();
            base.Dispose();
        }

        /// <summary>
        /// Returns true so that Play can call it within an assignment.
        /// </summary>
        private bool Press(string button)
        {
            Find<Button>(button).Click();
            return true;
        }

        private static ConfigGameInfo Configure()
        {
            var config = LocalMetagameConfigClient.GetLocalGameConfig();
            // Turns the free further draws on in the server's configuration. The offer on the
            // account sets how many there are.
            config.ConfigAbTests.Defaults["free_re_roll_chest"] = "true";
            return config;
        }

        /// <summary>Allows two free further draws, on the server and on the client.</summary>
        public static void Offer(PlayerAccount account) => account.Get<LiveopsPromos>().Replace(new LiveopsPromos
        {
            RerollInstance = new ReRollSpec { FreeData = new FreeReRollData { StartDate = 1, EndDate = uint.MaxValue, Limit = 2 } },
        });

        /// <summary>
        /// Waits for the server in real time, for at most a minute. The frames have a length of
        /// zero, so no game time passes meanwhile, unlike in Live.
        /// </summary>
        private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
            () =>
            {
                Frames(1, seconds: 0);
                return isSo();
            },
            TimeSpan.FromSeconds(60)));
    }
}
