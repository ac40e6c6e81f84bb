/*
 * Runs login, load and reload of the game's client against an AccountServer in the same process,
 * which is handed streams through Accept. The constructor starts the server on a database file in
 * a temporary folder and registers dialer, config client, player and client in Runtime. A test
 * then connects, gets its caches from MetagameLoaderClient.Load and, after a reconnect, passes the
 * same caches to Reload. The registered callbacks read the _server field whenever they run, so
 * Restart can swap the server beneath them.
 */
using Backend.Hosting;
using Game.Account.Configuration;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Match.Network;
using Game.Metagame.Connection;
using Game.Metagame.Matches;
using Game.Metagame.Players;
using Game.Metagame.Tutorials;
using Google.Protobuf;
using Protos;
using Player = Game.Metagame.Players.Player;

namespace Game.Metagame.Tests.Connection;

/// <summary>A client logs in to a real account server again and again.</summary>
public sealed class LoginTests : ConnectionTest
{
    private const string Env = "localhost";
    private const string RoomKey = "key of the rooms";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("accounts");
    /// <summary>
    /// Start clones this, so a change made in a test reaches the server only after Restart. The
    /// second league, with 100 trophies, is the one that GetConfigForId(1) returns.
    /// </summary>
    private readonly ConfigGameInfo _config = new()
    {
        ConfigGameMode = new ConfigGameMode { Slots = { new GameModeSlot { Key = "solo", GameModes = { new DataGameMode { Key = "solo", TeamSize = 1, TotalTeams = 2 } } } } },
        ConfigLeagues = { new ConfigLeague(), new ConfigLeague { TrophiesMin = 100 } },
    };

    private AccountServer _server;

    public LoginTests()
    {
        _server = Start();
        Runtime.Set<IMetagameDialer>(new LocalDialer(stream => _server.Accept(stream)));
        Runtime.Set<IMetagameConfigClient>(new ConfigClient(hash => _server.CopyConfig(hash)));
        Runtime.Set(new Player(Env));
        Runtime.Set<IMetagameClient>(Client);
    }

    private static Player Player => Runtime.Current.Get<Player>();

    public override void Dispose()
    {
        base.Dispose();
        // The server has to end before the folder is deleted, because its database file lies in
        // there.
        _server.DisposeAsync().AsTask().Wait();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void Whoever_began_without_a_server_is_taken_over_once()
    {
        Player.AccessToken = Player.NotLinked;
        var tutorial = LocalTutorialPlayer.FetchPlayer(Player);
        LocalTutorialPlayer.SaveLocalPlayer(Player, tutorial with { Name = "Ann", Trophies = 42 });
        Assert.False(Player.HasServerAccount);

        Connect();
        var loader = new MetagameLoaderClient(Player);
        var caches = Wait(loader.Load());
        Assert.Equal(("Ann", 42u), (caches.Account.Player.Data.Name, caches.Account.Player.Data.Trophies));
        Assert.True(Player.HasServerAccount);
        // A second Player for the same Env can know the id only if the login stored it outside the
        // first object.
        Assert.Equal(caches.Account.Player.Data.Id, new Player(Env).PublicId);

        // The local save now says Bob. If the reload took the local player over again, the name
        // below would no longer be Ann.
        LocalTutorialPlayer.SaveLocalPlayer(Player, tutorial with { Name = "Bob" });
        Client.Reconnect();
        Until(() => Client.IsConnected);
        var owner = caches.PlayerCache;
        Assert.Null(Wait(loader.Reload(caches)));
        Assert.Equal("Ann", caches.Account.Player.Data.Name);
        // A reload refreshes the caches in place, so code that already holds the player cache
        // keeps the one that Runtime hands out.
        Assert.Same(owner, Runtime.Get<Metagame.Players.MetagamePlayerCache>());
    }

    [Fact]
    public void A_match_is_found_or_the_failure_says_why()
    {
        Connect();
        Wait(new MetagameLoaderClient(Player).Load());
        using var matchmaking = new MatchmakingClient();
        // The configuration has no mode "chess", only "solo", so the search fails with a code that
        // can be checked.
        Assert.Equal("RET-QOR-404", Fail(matchmaking.FindMatch("chess")));

        var room = Wait(ConnectRoom());
        // The room is offered before the search, so that there is something to find. Its address
        // ":7001" names no host, yet the match arrives with "localhost:7001": the host is filled
        // in on the way.
        Wait(IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = "m", Address = ":7001", Ports = { new PortInfo { Port = 7001, Protocol = "UDP" } } } }));
        var match = Wait(matchmaking.FindMatch("solo"));
        Assert.Equal(("m", "localhost:7001"), (match.MatchId, match.Address));
        Assert.Equal("m", GameNetworkClientRemote.To(match, matchmaking.CreatePass(match)).MatchId);
    }

    [Fact]
    public void A_league_that_begins_elsewhere_shows_on_open_screens()
    {
        Connect();
        var loader = new MetagameLoaderClient(Player);
        var caches = Wait(loader.Load());
        var (playerId, shown) = (caches.PlayerCache.PublicId, new List<uint>());
        // The reaction reports the value once at the start, 100, and again when it changes. It
        // gets to 150 only if the reload updates the configuration that is read through the caches
        // already in use.
        using var screen = new Reaction<uint>(null, () => caches.Account.Config.LeagueConfig.GetConfigForId(1).TrophiesMin, shown.Add);

        _config.ConfigLeagues[1].TrophiesMin = 150;
        Restart();
        // Without this wait the old connection could still count as connected, and the wait after
        // Reconnect could end too early.
        Until(() => !Client.IsConnected);
        Client.Reconnect();
        Until(() => Client.IsConnected);
        Wait(loader.Reload(caches));

        Assert.Equal([100, 150], shown);
        Assert.Equal(playerId, caches.PlayerCache.PublicId);
    }

    [Fact]
    public void Questions_of_other_players_end_with_the_connection()
    {
        _config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        Restart();
        Connect();
        var loader = new MetagameLoaderClient(Player);
        var caches = Wait(loader.Load());
        var own = caches.PlayerCache.PublicId;
        // Both questions are written straight into the cache and the server knows nothing of them,
        // so a reload that goes by the server's state has to remove them.
        caches.TeamCache.UpdateCache(new Protos.Team { Id = "theirs", Members = { new Protos.TeamMember { Id = "bob" }, new Protos.TeamMember { Id = own, Status = TeamMemberStatus.Invited } } });
        caches.TeamCache.SetAskToJoinPending(new AskToJoinTeam { RequesterPlayerId = "cid" });
        Assert.NotNull(caches.TeamCache.TeamUpInvitationData);

        Client.Reconnect();
        Until(() => Client.IsConnected);
        Wait(loader.Reload(caches));
        Assert.Null(caches.TeamCache.TeamUpInvitationData);
        Assert.False(caches.TeamCache.HasPendingAskToJoinRequest);
    }

    /// <summary>A player who changes the network is back before the server notices that the old connection has ended.</summary>
    [Fact]
    public void Questions_that_are_still_open_do_not_blink()
    {
        _config.ConfigAbTests = new ConfigAbTests { Defaults = { ["team_up_sidebar"] = "true" } };
        _config.ConfigGameMode.Slots.Add(new GameModeSlot { Key = "duo", GameModes = { new DataGameMode { Key = "duo", TeamSize = 2, TotalTeams = 2 } } });
        Restart();
        Runtime.Set<IMetagameDialer>(new LocalDialer(stream =>
        {
            // The server gets one end of a second pair, and two copy loops join the other end to
            // the client's stream. CopyToAsync does not close its target when it finishes, so the
            // end of the client's stream is not passed on and the server keeps the old connection
            // while the new one logs in.
            var (far, near) = DuplexStream.CreatePair();
            _server.Accept(near);
            stream.CopyToAsync(far).Forget();
            far.CopyToAsync(stream).Forget();
        }));
        Connect();
        var loader = new MetagameLoaderClient(Player);
        var caches = Wait(loader.Load());
        Wait(Invite(caches.PlayerCache.PublicId));
        Until(() => caches.TeamCache is { TeamUpInvitationData: not null, HasPendingAskToJoinRequest: true });

        var (first, hasEnded) = (caches.TeamCache.TeamUpInvitationData, false);
        // The condition is true as soon as either question is gone. The |= keeps that result, so
        // even a gap that closes again before the assertion is noticed.
        using var popup = new Reaction<bool>(null, () => caches.TeamCache is { TeamUpInvitationData: null } or { HasPendingAskToJoinRequest: false }, isOver => hasEnded |= isOver);
        Client.Reconnect();
        Until(() => Client.IsConnected);
        Wait(loader.Reload(caches));
        Assert.False(hasEnded);
        // A different object shows that the reload did replace the invitation, and that the
        // unbroken display is not due to nothing having happened.
        Assert.NotSame(first, caches.TeamCache.TeamUpInvitationData);
    }

    /// <summary>Lets another player invite this one, and ask to join his team.</summary>
    private async Task<ClientConnection> Invite(string playerId)
    {
        var (client, server) = DuplexStream.CreatePair();
        _server.Accept(server);
        var other = await ClientConnection.Open(client);
        await ILogin.Over(other).Authenticate(new AuthenticatePlayerArgs { Locale = "DE" });
        await ITeams.Over(other).InviteFriend(new InviteFriendToTeamArgs { FriendId = playerId });
        await ITeams.Over(other).AskToJoin(new AskToJoinTeam { RequesteePlayerId = playerId });
        return other;
    }

    /// <summary>
    /// The old server is gone before the new one opens the same database file. Accounts outlive the
    /// restart, which is why a player keeps his id.
    /// </summary>
    private void Restart()
    {
        _server.DisposeAsync().AsTask().Wait();
        _server = Start();
    }

    private AccountServer Start() => new(new AccountServerOptions(_config.Clone(), Path.Combine(_folder.FullName, "accounts.db")) { RoomKey = RoomKey, IsForTests = true });

    /// <summary>
    /// Waits for a request that must fail and returns its code. Task.Exception wraps the error in
    /// an AggregateException, hence InnerException. A task that succeeds has no exception, so the
    /// test fails here.
    /// </summary>
    private string Fail(Task task)
    {
        Until(() => task.IsCompleted);
        return Assert.IsType<RequestException>(task.Exception!.InnerException).Code;
    }

    private async Task<ClientConnection> ConnectRoom()
    {
        var (client, server) = DuplexStream.CreatePair();
        _server.Accept(server);
        // A room connects as a player does, but its options carry the key that Start gave to the
        // server, and it makes its offer without logging in.
        return await ClientConnection.Open(client, new Dictionary<string, string> { [Backend.Hosting.RoomKey.Option] = RoomKey });
    }

    private sealed class ConfigClient(Func<string, ConfigGameInfo?> find) : IMetagameConfigClient
    {
        public async Task<ConfigGameInfo> GetMetagameConfig(string hash) => find(hash)!;
        public string GetHash() => "";
    }
}
