/*
 * Checks that a clan's chat delivers messages completely and in order after one member's
 * connection was interrupted. An account server runs in its own process, while two clients without
 * screens run in this one, each with its own runtime and folder. Ann reaches the chat directly and
 * Bob through a local proxy, which the test closes and opens. Nothing runs by itself in the
 * clients: Until advances the frames of the waiting member and of those passed to it.
 */
using System.Net;
using System.Net.Sockets;
using Game.Account.Clans;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Metagame.Clans;
using Game.Metagame.Connection;
using Protos;
using Thicket.Content;
using Thicket.Play;

namespace Thicket.Tests;

/// <summary>Two clients connect to a server in another process, over TLS as between machines.</summary>
[Trait("Starts", "servers")]
public sealed partial class ClanChatTests : IDisposable
{
    /// <summary>The time for which the connection to the chat is interrupted.</summary>
    private static readonly TimeSpan Outage = TimeSpan.FromSeconds(2);

    private readonly AccountProcess _server = new();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Clan_mates_miss_nothing_while_the_road_to_the_chat_is_closed()
    {
        _server.Start();
        using var road = new ClosableRoad(_server.ChatPort);
        using var ann = new Member(_server.Port, _server.ChatPort);
        // Only Bob's chat goes through the proxy. His account connection uses the server's own
        // port and stays up while the road is closed.
        using var bob = new Member(_server.Port, road.Port);
        // A clan that approves by itself is needed, since nobody is there to accept the two
        // applications.
        var clan = ann.Wait(static () => Member.Clans.RecommendClans(new RecommendClansArgs { Languages = { "en" } })).Clans.First(static clan => clan.AutoApprove);
        foreach (var player in new[] { ann, bob })
        {
            player.Wait(() => Member.Clans.ApplyForClan(new ClanApplicationArgs { ClanId = clan.Id }));
            player.Until(static () => Member.Chat.IsConnected, ann, bob);
        }

        ann.Say("Hello");
        // Bob must have the first message before the road closes, so that the later ones are
        // exactly what he misses.
        bob.Until(static () => Member.Said("Hello"), ann);
        road.Close();
        bob.Until(static () => !Member.Chat.IsConnected, ann);
        ann.Say("Are you there?");
        ann.Say("Bob?");
        var end = DateTime.UtcNow + Outage;
        // Both clients run on during the outage, which gives Bob's client time for attempts to
        // reconnect. These must fail while the road is closed.
        bob.Until(() => DateTime.UtcNow > end, ann);
        Assert.False(bob.Look(static () => Member.Chat.IsConnected));

        road.Open();
        // The whole list is compared, so a lost, doubled or misplaced message would keep this from
        // becoming true.
        bob.Until(static () => Member.Said("Hello", "Are you there?", "Bob?"), ann);
        bob.Say("Now I am");
        ann.Until(static () => Member.Said("Hello", "Are you there?", "Bob?", "Now I am"), bob);
    }

    /// <summary>A player's client without screens.</summary>
    private sealed partial class Member : IDisposable
    {
        /// <summary>
        /// Each member has a folder of its own, so that the two clients do not share stored data.
        /// </summary>
        private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("member");
        private readonly Runtime _runtime;

        public Member(int port, int chatPort)
        {
            GameContent.IncludeTypes();
            _runtime = new Runtime(new RuntimeOptions { PersistentFolder = _folder.FullName, CacheFolder = Path.Combine(_folder.FullName, "cache") });
            // Keeps the runtime entered to the end of the constructor, as the services set below
            // belong to this member alone.
            using var _ = _runtime.Enter();
            var trust = new KnownServers(KnownServers.DefaultFile);
            var environment = new EnvironmentData { WebUrl = $"https://localhost:{port}" };
            _runtime.Set(environment);
            _runtime.Set<IServerTrust>(trust);
            _runtime.Set<IMetagameDialer>(new Dialer(trust, port, chatPort));
            _runtime.Set<IMetagameConfigClient>(new MetagameConfigClient(environment.ConfigUrl));
            // The player is created in the first attempt and kept for the next ones. A failed
            // login is not thrown, but makes the condition false, so that another login follows
            // until one succeeds or the time of Until is over.
            AccountPlayer? player = null;
            Until(() =>
            {
                // The server's port may not be open yet.
                var login = (player ??= new AccountPlayer()).Login();
                Until(() => login.IsCompleted);
                return login.IsCompletedSuccessfully;
            });
            Chat.Begin();
        }

        /// <summary>
        /// These are static, but Ann and Bob each have their own: Look enters a member's runtime
        /// before code uses them. Lambdas that read them therefore have to go through Look, Wait or
        /// Until.
        /// </summary>
        [Dependency] public static partial IClans Clans { get; }
        [Dependency] public static partial IClanChat Chat { get; }

        /// <summary>Whether the players' messages are exactly these.</summary>
        public static bool Said(params string[] texts) => Chat.Messages.Where(static message => message.Type == ChatMessageType.UserMessage).Select(static message => message.Message).SequenceEqual(texts);

        public void Say(string text) => Wait(async () =>
        {
            await Chat.SendMessage(text);
            return true;
        });

        /// <summary>
        /// Starts the task inside the runtime and runs this member's frames until it has ended.
        /// GetResult then throws a failure as it is, not wrapped in an AggregateException.
        /// </summary>
        public T Wait<T>(Func<Task<T>> start)
        {
            var task = Look(start);
            Until(() => task.IsCompleted);
            return task.GetAwaiter().GetResult();
        }

        /// <summary>
        /// The runtime is entered only for the length of the call, so two members can take turns on
        /// one thread.
        /// </summary>
        public T Look<T>(Func<T> look)
        {
            using var _ = _runtime.Enter();
            return look();
        }

        /// <param name="others">Clients that run on meanwhile.</param>
        public void Until(Func<bool> isSo, params Member[] others) => Assert.True(SpinWait.SpinUntil(
            () =>
            {
                // Each round sleeps for 2 milliseconds and advances the clients by the same 0.002
                // seconds, so their time does not outrun the server's real time.
                Thread.Sleep(2);
                foreach (var member in others.Append(this))
                    member.Look(() => member._runtime.Frame(0.002));

                // The condition is checked in this member's runtime, after all members have had
                // their frame. If it does not hold within two minutes, the assertion fails.
                return Look(isSo);
            },
            TimeSpan.FromMinutes(2)));

        public void Dispose()
        {
            _runtime.Dispose();
            _folder.Delete(recursive: true);
        }

        private void Look(Action look)
        {
            using var _ = _runtime.Enter();
            look();
        }

        private sealed class Dialer(IServerTrust trust, int port, int chatPort) : IMetagameDialer
        {
            private readonly TlsDialer _dialer = new(trust);

            public async Task<Stream> Dial(string host, int wanted, CancellationToken cancellation)
            {
                // The client asks for its usual ports, and this maps them to those of the test:
                // the chat's port to chatPort, and any other to the account server's port.
                var line = await _dialer.Dial(host, wanted == ConnectionSockets.ChatPort ? chatPort : port, cancellation);

                // The client confirms the usual port.
                trust.Confirm(host, port);
                return line;
            }
        }
    }

    /// <summary>A proxy that forwards all connections, unless it is closed.</summary>
    private sealed class ClosableRoad : IDisposable
    {
        /// <summary>
        /// Port 0 lets the system choose a free port, so Port tells the real one only after Start.
        /// </summary>
        private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
        /// <summary>
        /// Holds both ends of each forwarded connection, and is also the lock that guards
        /// _isClosed.
        /// </summary>
        private readonly List<TcpClient> _travellers = [];
        private readonly int _target;
        private bool _isClosed;

        public ClosableRoad(int target)
        {
            _target = target;
            _listener.Start();
            Listen().Forget();
        }

        public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

        public void Close()
        {
            // The flag and the list change under one lock. Otherwise a connection accepted at the
            // same moment could be added after the clearing and survive.
            lock (_travellers)
            {
                _isClosed = true;
                _travellers.ForEach(static traveller => traveller.Dispose());
                _travellers.Clear();
            }
        }

        public void Open()
        {
            lock (_travellers)
                _isClosed = false;
        }

        public void Dispose()
        {
            Close();
            // Ends the pending accept in Listen with an exception, which stops its loop. Close
            // alone leaves the listener running.
            _listener.Dispose();
        }

        private async Task Listen()
        {
            try
            {
                while (true)
                    Lead(await _listener.AcceptTcpClientAsync().ConfigureAwait(false));
            }
            catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
            {
                // The test has closed the proxy.
            }
        }

        private void Lead(TcpClient from)
        {
            lock (_travellers)
            {
                // A closed road still accepts connections, but drops them at once, so the client
                // sees a broken line and not a missing server.
                if (_isClosed)
                {
                    from.Dispose();
                    return;
                }

                var to = new TcpClient("localhost", _target);
                _travellers.AddRange([from, to]);
                // One copy runs for each direction. Both end when Close disposes the two clients.
                Task.Run(() => from.GetStream().CopyToAsync(to.GetStream()));
                Task.Run(() => to.GetStream().CopyToAsync(from.GetStream()));
            }
        }
    }
}
