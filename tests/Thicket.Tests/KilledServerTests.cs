/*
 * Kills an account server in a process of its own at chosen moments, and checks that the client
 * offers another try, comes home when the server runs again, and pays only once. Begin gives the
 * client a Road, through which its connections to that server go. A test arms the Road with
 * Listen, runs frames until the process is gone, starts it again and waits for the home screen.
 * The Road counts messages or waits for a moment within a request, and then calls the action that
 * kills the server.
 */
using System.Diagnostics;
using System.Security.Cryptography.X509Certificates;
using Game.Account;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Metagame.Players;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Tests;

namespace Thicket.Tests;

/// <summary>The account server runs in another process, which is killed again and again.</summary>
public sealed class KilledServerTests : HomecomingTest
{
    /// <summary>The client's messages after which the server is killed: during the login, while the game loads, and at home.</summary>
    private static readonly int[] Deaths = [1, 5, int.MaxValue];

    private const int MissingGold = 300;

    private readonly AccountProcess _server = new();

    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void A_server_that_is_killed_at_any_moment_takes_the_player_back_as_soon_as_it_runs_again()
    {
        var road = Begin();

        // The server does not run yet.
        Until(() => Shows("Try again"));
        _server.Start();
        ComeHome();
        var id = Runtime.Get<MetagameCacheCollection>().PlayerCache.PublicId;
        foreach (var messages in Deaths)
        {
            if (messages < int.MaxValue)
            {
                App.RestartGame();
                road.Listen(messages, _server.Kill);
                // The client may come home with fewer messages than the limit. Then the server
                // still runs, and the wait has to end all the same.
                Until(() => !_server.IsRunning || IsAtHome);
                // Disarms the road, so that the messages of the next login do not kill the server
                // again.
                road.Listen(int.MaxValue, static () => { });
            }

            // Needed when the player came home before the limit was reached, and for the last
            // case, where the server dies while the player is at home.
            _server.Kill();
            Until(() => Shows("Try again"));
            Assert.True(App.IsCovered);
            _server.Start();
            ComeHome();
            Assert.Equal(id, Runtime.Get<MetagameCacheCollection>().PlayerCache.PublicId);
        }
    }

    [Theory]
    [InlineData(Cut.BeforeRequest)]
    [InlineData(Cut.AfterRequest)]
    [InlineData(Cut.BeforeAnswer)]
    public void What_a_player_pays_for_comes_once_although_the_server_is_killed_over_it(Cut moment)
    {
        var road = Begin();
        _server.Start();
        ComeHome();
        _server.Kill();
        // The account is changed while the server is down. The client learns of the 100 gems only
        // by the login in BeginAnew.
        _server.Change(Account.Player.Data.Id, static account => account.Wallet.EarnGems(100));
        _server.Start();
        BeginAnew();
        var (gold, gems) = (Account.Wallet.Gold, Account.Wallet.Gems);

        road.Listen(moment, _server.Kill);
        // The task is kept and not awaited, because this thread has to run the frames in which the
        // payment goes on.
        var payment = Runtime.Get<MetagamePlayerClient>().ExchangeCurrency(MissingGold);
        Until(() => !_server.IsRunning);
        _server.Start();
        Until(() => payment.IsCompleted && IsAtHome);
        Assert.True(payment.IsCompletedSuccessfully);
        var left = Account.Wallet.Gems;
        // The price is not fixed here, only that gems were spent. The new login below must then
        // show the same gold and the same gems, so a second payment on the server would be
        // noticed.
        Assert.Equal((gold + MissingGold, true), (Account.Wallet.Gold, left < gems));
        BeginAnew();
        Assert.Equal((gold + MissingGold, left), (Account.Wallet.Gold, Account.Wallet.Gems));
    }

    /// <summary>
    /// Hides the account of the base class. This one is the client's own copy, looked up at each
    /// use, so it is the current one after a restart too.
    /// </summary>
    private new PlayerAccount Account => Runtime.Get<MetagameCacheCollection>().Account;

    private Road Begin()
    {
        var road = new Road(_server.Port);
        // The address, the dialer and the configuration client must be in the runtime before the
        // game begins below.
        Runtime.Set(new EnvironmentData { MetagameUrl = "localhost", WebUrl = $"http://localhost:{_server.Port}" });
        Runtime.Set<IMetagameDialer>(road);
        Runtime.Set<IMetagameConfigClient>(new MetagameConfigClient($"http://localhost:{_server.Port}/config/"));
        AppDelegate.Begin();
        return road;
    }

    private void BeginAnew()
    {
        App.RestartGame();
        // Without this wait, ComeHome could take the old home screen for the new one.
        Until(() => !App.IsReady);
        ComeHome();
        // Requests from the start must be answered first. Otherwise the moment that a test waits
        // for could come in one of them and not in the payment.
        Until(() => Runtime.Get<IMetagameClient>() is MetagameClient { IsWaiting: false });
    }

    /// <summary>Connects the client to the other process over the network.</summary>
    private sealed class Road(int port) : IMetagameDialer
    {
        private readonly TlsDialer _dialer = new(new Stranger());
        private int _messagesLeft = int.MaxValue;
        private Action _end = static () => { };
        /// <summary>
        /// Holds a boxed Cut or null, since a nullable enum cannot be volatile. Equals compares the
        /// value in the box, and null fits no moment.
        /// </summary>
        private volatile object? _moment;

        /// <summary>Calls the action after the client has sent this number of further messages.</summary>
        public void Listen(int messages, Action end) => (_end, _messagesLeft) = (end, messages);

        /// <summary>Calls the action at the given moment of the next request.</summary>
        public void Listen(Cut moment, Action end) => (_end, _moment) = (end, moment);

        public async Task<Stream> Dial(string host, int wanted, CancellationToken cancellation)
        {
            if (wanted != ConnectionSockets.Port)
                throw new IOException("There is no chat.");

            // Dialing counts like a message. With a limit of 1, the dial uses it up, and the first
            // message after it ends the server.
            Count();
            // The wanted port only tells the account connection from the chat. The connection
            // itself goes to the port of the other process.
            return new Wire(await _dialer.Dial(host, port, cancellation).ConfigureAwait(false), () =>
            {
                Count();
                Pass(Cut.BeforeRequest);
            }, () => Pass(Cut.BeforeAnswer), () => Pass(Cut.AfterRequest));
        }

        private void Pass(Cut moment)
        {
            if (!moment.Equals(_moment))
                return;

            // Cleared before the action, so that only one request is hit and its repetition gets
            // through.
            _moment = null;
            _end();
            throw new IOException("The line ends with the server.");
        }

        private void Count()
        {
            // Only the count that reaches -1 calls the action: a limit of 5 lets five counts pass
            // and acts on the sixth. Later counts go further down, so the action comes once for
            // each Listen.
            if (Interlocked.Decrement(ref _messagesLeft) == -1)
                _end();
        }
    }

    /// <summary>Trusts any server.</summary>
    private sealed class Stranger : IServerTrust
    {
        public bool Knows(string host, int port) => true;

        public void Check(string host, int port, X509Certificate2 shown)
        {
        }
    }
}
