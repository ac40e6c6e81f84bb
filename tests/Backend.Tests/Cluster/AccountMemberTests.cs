/*
 * Checks how an account server works with match servers over a real NATS and etcd: moving players
 * off a dead server, recovering after a restart, counting results once, and holding the one post.
 * A test first brings the account server into the cluster, usually through Join, and then Open
 * adds a match server whose Room sends requests to the member called "accounts". Players log in
 * through the base class and talk to the account server directly. The members are kept in _member
 * and _rooms for DisposeAsync, so a test has to assign _member before it ends.
 */
using Backend.Cluster;
using Backend.Matches;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Testing;
using Google.Protobuf;
using Protos;

namespace Backend.Tests.Cluster;

/// <summary>An account server and its match servers, connected by a real NATS and etcd.</summary>
public sealed class AccountMemberTests : ServerTest
{
    private readonly ClusterServices _services = new();
    private readonly string _file = Path.GetTempFileName();
    private readonly List<QuenzaCluster> _rooms = [];
    private AccountMember? _member;

    /// <summary>
    /// One player per team and ten teams, so two players who look for "solo" fit into the same
    /// room.
    /// </summary>
    public AccountMemberTests() => Config.ConfigGameMode = new ConfigGameMode
    {
        Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 10 } } } },
    };

    protected override string File => _file;

    public override async ValueTask DisposeAsync()
    {
        // The rooms leave while NATS, etcd and the account server still run. The first test has
        // already disposed of its first room by then, so disposing of a member twice must do no
        // harm.
        foreach (var room in _rooms)
            await room.DisposeAsync();

        await _member!.DisposeAsync();
        await base.DisposeAsync();
        _services.Dispose();
        System.IO.File.Delete(_file);
    }

    [Fact]
    public async Task Whoever_waits_in_a_room_whose_server_dies_gets_another()
    {
        await Join();
        var first = await Open("first");
        var (ann, bob) = (await Login(), await Login());
        foreach (var player in (TestPlayer[])[ann, bob])
            await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" });

        // The second room opens only after both players were sent to the first, so that "first" is
        // the match that each of them hears of at the start.
        var second = await Open("second");
        await IMatchRemote.Over(first).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = bob.Id });

        await _rooms[0].DisposeAsync();
        // The loss of the first server need not be noticed at once. Each round offers the second
        // room again and then looks at the latest match that Ann was told of.
        await Patience.Until(async () =>
        {
            await IRoomRemote.Over(second).OfferRoom(Describe("second"));
            return (await ann.Hear(IMatchmaking.Found))[^1].MatchInfo.MatchId == "second";
        });
        // Bob left before the server died, so he hears of no other match, and Ann is alone in the
        // second room.
        Assert.Equal("first", Assert.Single(await bob.Hear(IMatchmaking.Found)).MatchInfo.MatchId);
        Assert.Single((await IPlayerRemote.Over(second).GetMatchPlayers(new GetMatchPlayersArgs { MatchId = "second" })).Players);
    }

    [Fact]
    public async Task Accounts_that_begin_anew_lead_back_to_matches_and_count_results_once()
    {
        await Join();
        var room = await Open("first");
        var (ann, bob, cid) = (await Login(), await Login(), await Login());
        foreach (var player in (TestPlayer[])[ann, bob])
            await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" });

        // The old member leaves before its server stops. Join then puts a new member into _member,
        // which is the one that DisposeAsync will find.
        await _member!.DisposeAsync();
        await Stop();
        await Join();

        var state = Describe("first");
        (state.GameMode, state.HasStarted) = ("solo", true);
        // The room lists Ann, leaves out Bob, whose match is over, and names Cid, who never looked
        // for a match.
        state.Players.Add([new RoomPlayer { Id = ann.Id, TeamId = "a" }, new RoomPlayer { Id = cid.Id, TeamId = "c" }]);
        // A count is never below zero, so the first offer that gets an answer ends the waiting.
        await Patience.Until(async () => (await IRoomRemote.Over(room).OfferRoom(state)).GonePlayerIds.Count >= 0);
        var again = await Login(ann.Welcome.Token);
        Assert.Equal("first", again.Welcome.DataMatchInfo.MatchId);

        // A match server cannot claim a player who was never sent to it.
        cid = await Login(cid.Welcome.Token);
        Assert.Null(cid.Welcome.DataMatchInfo);
        await IMatchRemote.Over(room).PlayerExitRoom(new PlayerExitArgs { MatchID = "first", PlayerID = cid.Id, ScoreDelta = 9 });
        Assert.Equal(0, (int)await cid.Look(static account => account.Player.Data.Trophies));

        // Bob's match has ended, and he logs in before its result arrives.
        bob = await Login(bob.Welcome.Token);
        Wait(seconds: 10);
        foreach (var player in (TestPlayer[])[again, bob])
        {
            var result = new PlayerExitArgs { MatchID = "first", PlayerID = player.Id, Char = "cat" };
            // The first attempt starts while NATS is down, and the same result is then sent until
            // it is accepted. However many copies arrive, the character must show one match
            // played.
            _services.Nats.Kill();
            var lost = IMatchRemote.Over(room).PlayerExitRoom(result);
            _services.Nats.Start();
            await Patience.Until(async () => (await IMatchRemote.Over(room).PlayerExitRoom(result)).Code == QuenzaCodes.Ok);
            // Reading the exception keeps a failed first attempt from failing the test, and
            // waiting for its end makes sure that no copy is still under way when the matches are
            // counted.
            await lost.ContinueWith(static ended => ended.Exception);
            Assert.Equal(1u, await player.Look(static account => account.Get<PlayerStats>().Data.CharStats["cat"].MatchesPlayed));
        }

        // Ann's login led her back to the match, whereas Bob's did not, so he alone is told that
        // his data is outdated.
        Assert.Empty(await again.Hear(ILogin.Outdated));
        Assert.Single(await bob.Hear(ILogin.Outdated));
    }

    /// <summary>
    /// An old server may start again with its machine, after another one has replaced it. It does not know the new players and the latest results.
    /// </summary>
    [Fact]
    public async Task Two_servers_never_keep_the_accounts_of_one_cluster()
    {
        var options = Options with { Post = "accounts", HeartbeatTimeToLive = TimeSpan.FromSeconds(3) };
        _member = await AccountMember.Join(Server, options, new Server("accounts", AccountMember.Type));
        var refusal = new TaskCompletionSource<string>();
        using var leaving = new CancellationTokenSource();
        // PostTaken receives the id of the member that holds the post. SetResult throws when
        // called twice, so the waiting server may report this only once.
        var old = AccountMember.Join(Server, options with { PostTaken = refusal.SetResult }, new Server("old", AccountMember.Type), leaving.Token);
        Assert.Equal("accounts", await refusal.Task);

        // The old server also has to wait while the present one is away for a moment.
        await _member.DisposeAsync();
        // Two seconds are less than the three that a heartbeat lives, so the post still counts as
        // taken after its holder has left.
        await Task.Delay(2000);
        Assert.False(old.IsCompleted);
        // The old server must give up here, or it could take the post before the new one does.
        await leaving.CancelAsync();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => old);

        // Once the present server is gone for good, a new one can take its place.
        _member = await AccountMember.Join(Server, options, new Server("new", AccountMember.Type));
    }

    /// <summary>The account may come back, from a backup or with another server, so that the match server keeps the result.</summary>
    [Fact]
    public async Task The_result_of_a_player_whom_nobody_knows_is_not_accepted()
    {
        await Join();
        var room = await Open("first");
        var result = new PlayerExitArgs { MatchID = "first", PlayerID = Guid.NewGuid().ToString() };
        Assert.Equal(QuenzaCodes.Conflict, (await Assert.ThrowsAsync<RequestException>(() => IMatchRemote.Over(room).PlayerExitRoom(result))).Code);

        // Guests have no account, so that their results are accepted and dropped.
        result.PlayerID = GuestPass.Create("cat", "Ann").PlayerId;
        Assert.Equal(QuenzaCodes.Ok, (await IMatchRemote.Over(room).PlayerExitRoom(result)).Code);
    }

    private static DataRoom Describe(string matchId) => new() { Match = new DataMatchInfo { MatchId = matchId, Address = ":7001" } };

    /// <summary>
    /// Takes the id "accounts", to which Room sends its calls. A member that is already in _member
    /// has to be disposed of first, because the field is overwritten.
    /// </summary>
    private async Task Join() => _member = await AccountMember.Join(Server, Options, new Server("accounts", AccountMember.Type));

    /// <summary>
    /// The match server gets the id of its match. It enters _rooms before the offer, so that it is
    /// cleaned up even if the offer fails, and the account server must have joined already to
    /// answer it.
    /// </summary>
    private async Task<IRequestSender> Open(string matchId)
    {
        var member = await QuenzaCluster.Join(Options, new Server(matchId, "game"));
        _rooms.Add(member);
        var room = new Room(member);
        await IRoomRemote.Over(room).OfferRoom(Describe(matchId));
        return room;
    }

    private ClusterOptions Options => new(_services.NatsAddress, _services.EtcdAddress, "key of the cluster");

    /// <summary>Sends calls like a match server.</summary>
    private sealed class Room(QuenzaCluster member) : IRequestSender
    {
        /// <summary>
        /// Refusals of the account server pass through unchanged. Only a call that is cancelled, as
        /// after the five seconds, becomes a RequestException with the code Timeout, so that
        /// callers have one type to handle.
        /// </summary>
        public async Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
        {
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(5));
            try
            {
                var answer = new T();
                answer.MergeFrom(await member.Rpc("accounts", route, args.ToByteArray(), limit.Token));
                return answer;
            }
            catch (OperationCanceledException exception)
            {
                throw new RequestException(QuenzaCodes.Timeout, exception.Message);
            }
        }
    }
}
