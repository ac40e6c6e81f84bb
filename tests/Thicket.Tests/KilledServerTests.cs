using System.Diagnostics;
using System.Security.Cryptography.X509Certificates;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Tests;

namespace Thicket.Tests;

/// <summary>Somebody whose account is kept by another program, which dies again and again.</summary>
public sealed class KilledServerTests : HomecomingTest
{
    /// <summary>In messages since the start: while he logs in, while his game is made ready, and at home.</summary>
    private static readonly int[] Deaths = [1, 5, int.MaxValue];

    private readonly AccountProcess _server = new();

    public override void Dispose()
    {
        base.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void A_server_that_is_killed_at_any_moment_takes_the_player_back_as_soon_as_it_runs_again()
    {
        var road = new Road(_server.Port);
        Runtime.Set(new EnvironmentData { MetagameUrl = "localhost", WebUrl = $"http://localhost:{_server.Port}" });
        Runtime.Set<IMetagameDialer>(road);
        Runtime.Set<IMetagameConfigClient>(new MetagameConfigClient($"http://localhost:{_server.Port}/config/"));
        AppDelegate.Begin();

        // Nobody is there yet, either.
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
                Until(() => !_server.IsRunning || IsAtHome);
                road.Listen(int.MaxValue, static () => { });
            }

            _server.Kill();
            Until(() => Shows("Try again"));
            Assert.True(App.IsCovered);
            _server.Start();
            ComeHome();
            Assert.Equal(id, Runtime.Get<MetagameCacheCollection>().PlayerCache.PublicId);
        }
    }

    /// <summary>The way to the other program, over the network as players go it.</summary>
    private sealed class Road(int port) : IMetagameDialer
    {
        private readonly TlsDialer _dialer = new(new Stranger());
        private int _messagesLeft = int.MaxValue;
        private Action _end = static () => { };

        /// <summary>Does something as soon as the player's program has said so much more.</summary>
        public void Listen(int messages, Action end) => (_end, _messagesLeft) = (end, messages);

        public async Task<Stream> Dial(string host, int wanted, CancellationToken cancellation)
        {
            if (wanted != ConnectionSockets.Port)
                throw new IOException("There is no chat.");

            Count();
            return new Wire(await _dialer.Dial(host, port, cancellation).ConfigureAwait(false), Count);
        }

        private void Count()
        {
            if (Interlocked.Decrement(ref _messagesLeft) == -1)
                _end();
        }
    }

    /// <summary>Trusts the server of this test.</summary>
    private sealed class Stranger : IServerTrust
    {
        public bool Knows(string host, int port) => true;

        public void Check(string host, int port, X509Certificate2 shown)
        {
        }
    }
}
