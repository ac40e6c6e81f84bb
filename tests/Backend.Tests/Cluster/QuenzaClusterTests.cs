/*
 * Checks how members of a cluster find, call and refuse each other over a real NATS and etcd, also
 * while these are killed and restarted. Tests build members with the Join helper and send text
 * with Call, which goes to "metagame-1", so a test that expects an answer must join a member of
 * that id with a handler. The order of joins matters: the first member reports the servers it sees
 * to _seen and its log to _logged, while measurements of all members go to _measured. DisposeAsync
 * ends the members before the services that they use.
 */
using System.Collections.Concurrent;
using Backend.Cluster;
using Game.Account.Routes;
using Game.Testing;
using NATS.Client.Core;
using Protos;

namespace Backend.Tests.Cluster;

/// <summary>Members of a cluster, connected by a real NATS and etcd.</summary>
public sealed class QuenzaClusterTests : IAsyncDisposable
{
    private static readonly Route Greet = new("metagame.greeter.greet");

    private readonly ClusterServices _services = new();

    /// <summary>The members that the first one has seen.</summary>
    private readonly ConcurrentDictionary<string, Server> _seen = [];
    private readonly List<QuenzaCluster> _members = [];
    private readonly ConcurrentQueue<string> _measured = [];

    /// <summary>What the first member has logged.</summary>
    private readonly ConcurrentQueue<string> _logged = [];

    public async ValueTask DisposeAsync()
    {
        // The last to join leaves first. Some tests have already disposed of a member that is
        // still in the list, so a second disposal must be harmless.
        foreach (var member in _members.AsEnumerable().Reverse())
            await member.DisposeAsync();

        _services.Dispose();
    }

    [Fact]
    public async Task Members_find_and_call_each_other_whatever_is_killed()
    {
        var game = await Join("game-1", "game");
        // The answer joins the sender's id and the text, so "game-1 hello" proves that both have
        // reached the handler.
        await Join("metagame-1", "metagame", static (sender, _, args) => Task.FromResult<Google.Protobuf.IMessage>(new DefaultAnswer { Code = $"{sender} {DefaultArgs.Parser.ParseFrom(args.Span).Parameter}" }));
        await Patience.Until(() => _seen.ContainsKey("metagame-1"));
        Assert.Equal("game-1 hello", await Call(game, "hello"));

        _services.Nats.Kill();
        // Which exception comes is left open, as the call may fail by its limit of 0.2 seconds or
        // by the lost connection.
        await Assert.ThrowsAnyAsync<Exception>(() => Call(game, "nobody hears this", seconds: 0.2));

        // The operator starts NATS with another configuration, and notices it after some seconds.
        _services.Nats.Start("--auth", "a new password");
        // Three seconds leave time for more than one attempt to connect, yet the refusal may be
        // logged only once.
        await Task.Delay(3000);
        Assert.Single(_logged, static entry => entry.Contains("Authorization Violation"));
        _services.Nats.Kill();
        _services.Nats.Start();
        await Patience.Until(async () => await Call(game, "again", seconds: 5) == "game-1 again");

        _services.Etcd.Kill();
        // Calls travel over NATS, so members that know each other can go on while etcd is down.
        Assert.Equal("game-1 still", await Call(game, "still"));
        _services.Etcd.Start();
        // The second member lives only for this block. It must be seen after the restart of etcd
        // and vanish from _seen once the block has disposed of it.
        await using (await Join("metagame-2", "metagame"))
            await Patience.Until(() => _seen.ContainsKey("metagame-2"));

        await Patience.Until(() => !_seen.ContainsKey("metagame-2"));
        // The restart of etcd may make the first metagame server vanish for a while, so this waits
        // until it is listed.
        await Patience.Until(() => _seen.ContainsKey("metagame-1"));
    }

    [Fact]
    public async Task Refusals_travel_and_match_servers_answer_nothing()
    {
        var game = await Join("game-1", "game");
        await Join("metagame-1", "metagame", static (_, _, _) => throw new RequestException(QuenzaCodes.Banned, "go away") { Metadata = new Dictionary<string, string> { ["until"] = "noon" } });
        var refusal = await Assert.ThrowsAsync<RequestException>(() => Call(game, "hello"));
        Assert.Equal((QuenzaCodes.Banned, "noon"), (refusal.Code, refusal.Metadata["until"]));
        // The second member calls back to "game-1", which joined without a handler. That has its
        // own code, different from the NotFound for an id that nobody has.
        refusal = await Assert.ThrowsAsync<RequestException>(() => _members[1].Rpc("game-1", Greet, []));
        Assert.Equal(QuenzaCluster.NoHandler, refusal.Code);
        refusal = await Assert.ThrowsAsync<RequestException>(() => game.Rpc("metagame-9", Greet, []));
        Assert.Equal(QuenzaCodes.NotFound, refusal.Code);

        // Join writes a measurement as name, route and whether the value is above zero, so "True"
        // means that some time was measured.
        Assert.Contains($"handler_delay_ns {Greet} True", _measured);
        Assert.Contains($"response_time_ns {Greet} True", _measured);

        // Machines that were cloned from one image have the same name, and would receive each other's calls.
        await Assert.ThrowsAsync<IOException>(() => Join("game-1", "game"));
    }

    [Fact]
    public async Task A_call_takes_no_longer_than_the_settings_allow()
    {
        await Join("metagame-1", "metagame", static async (_, _, _) =>
        {
            await Task.Delay(2000);
            return new DefaultAnswer();
        });
        // The handler needs 2 seconds and Call allows 60, so only the RequestTimeout of 0.3
        // seconds can end this call in time.
        var hasty = await Join("game-1", "game", timeOut: 0.3);
        Assert.Equal(QuenzaCodes.Timeout, (await Assert.ThrowsAsync<RequestException>(() => Call(hasty, "hello"))).Code);
    }

    /// <summary>NATS itself lets everybody who can reach it listen and publish.</summary>
    [Fact]
    public async Task Whoever_lacks_the_key_can_neither_call_nor_answer()
    {
        var (calls, stranger) = (0, await Join("game-9", "game", key: "guessed"));
        await Join("metagame-1", "metagame", (_, _, _) =>
        {
            calls++;
            return Task.FromResult<Google.Protobuf.IMessage>(new DefaultAnswer());
        });
        // The refusal has to come before the handler runs, which is why the calls are counted as
        // well.
        Assert.Equal(QuenzaCodes.Unauthorized, (await Assert.ThrowsAsync<RequestException>(() => Call(stranger, "hello"))).Code);
        Assert.Equal(0, calls);
    }

    [Fact]
    public async Task Whoever_repeats_what_he_has_overheard_is_not_heard()
    {
        var game = await Join("game-1", "game");
        List<string> heard = [];
        var metagame = await Join("metagame-1", "metagame", Listen);
        await using var stranger = new NatsConnection(new NatsOpts { Url = _services.NatsAddress });
        await using var ear = await stranger.SubscribeCoreAsync<byte[]>("vennor.servers.metagame-1");
        // The answer to this ping shows that the server knows the subscription. Without it, the
        // first calls could pass unheard.
        await stranger.PingAsync();
        await Task.WhenAll(Enumerable.Range(0, 100).Select(number => Call(game, $"{number}")));
        Assert.Equal(100, heard.Distinct().Count());

        // The answer to a ping shows that all calls before it have arrived.
        await stranger.PingAsync();
        List<byte[]> overheard = [];
        while (ear.Msgs.TryRead(out var call))
            overheard.Add(call.Data!);

        // Every call must have been overheard, or the repetition would prove too little. More
        // messages than calls do no harm.
        Assert.True(overheard.Count >= 100);
        await Repeat();
        Assert.Equal(100, heard.Count);

        // A member that has restarted does not remember the calls before, and must refuse them anyway.
        await metagame.DisposeAsync();
        await Join("metagame-1", "metagame", Listen);
        await Repeat();
        Assert.Equal(100, heard.Count);
        // A new call must still get through. Otherwise a restarted member that hears nothing at
        // all would pass the check before.
        await Call(game, "last");
        Assert.Equal("last", heard[^1]);

        async Task Repeat()
        {
            // The bytes are sent unchanged, and each answer is awaited, so that no copy is still
            // under way when the heard texts are counted.
            foreach (var call in overheard)
                await stranger.RequestAsync<byte[], byte[]>("vennor.servers.metagame-1", call);
        }

        Task<Google.Protobuf.IMessage> Listen(string sender, string route, ReadOnlyMemory<byte> args)
        {
            // A hundred calls run at once and may be handled in parallel, which a plain list does
            // not bear.
            lock (heard)
                heard.Add(DefaultArgs.Parser.ParseFrom(args.Span).Parameter);

            return Task.FromResult<Google.Protobuf.IMessage>(new DefaultAnswer());
        }
    }

    /// <summary>
    /// Returns the code of the answer. Refusals and cancellation reach the caller as exceptions,
    /// and the limit here applies besides the member's own RequestTimeout.
    /// </summary>
    private static async Task<string> Call(QuenzaCluster member, string text, double seconds = 60)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(seconds));
        return DefaultAnswer.Parser.ParseFrom(await member.Rpc("metagame-1", Greet, Google.Protobuf.MessageExtensions.ToByteArray(new DefaultArgs { Parameter = text }), limit.Token)).Code;
    }

    /// <summary>
    /// Joins must be awaited one after another, because an empty _members decides who is first and
    /// gets the log and OnServer. A join that throws, as with a taken id, leaves the list
    /// unchanged.
    /// </summary>
    private async Task<QuenzaCluster> Join(string id, string type, MemberHandler? answer = null, string key = "key of the cluster", double timeOut = 60)
    {
        // The short heartbeat and sync interval let the tests see soon that a member has come or
        // gone.
        var options = new ClusterOptions(_services.NatsAddress, _services.EtcdAddress, key) { HeartbeatTimeToLive = TimeSpan.FromSeconds(3), SyncInterval = TimeSpan.FromSeconds(0.5), RequestTimeout = TimeSpan.FromSeconds(timeOut), Measure = (name, tags, value) => _measured.Enqueue($"{name} {tags["route"]} {value > 0}") };
        if (_members.Count == 0)
            options = options with { Log = (text, _) => _logged.Enqueue(text) };

        var member = await QuenzaCluster.Join(options, new Server(id, type), _members.Count == 0 ? OnServer : null, answer);
        _members.Add(member);
        return member;
    }

    /// <summary>
    /// Any action other than ServerAdded removes the server, so _seen holds those present now and
    /// not all that ever came.
    /// </summary>
    private void OnServer(ServiceDiscoveryAction action, Server server)
    {
        if (action == ServiceDiscoveryAction.ServerAdded)
            _seen[server.Id] = server;
        else
            _seen.TryRemove(server.Id, out _);
    }
}
