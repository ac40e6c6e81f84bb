using Backend.Hosting;
using Backend.Matches;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Testing;
using Protos;

namespace Backend.Tests;

/// <summary>Base class of tests with an account server in the test's own process. Its clock advances only when the test says so.</summary>
public abstract class ServerTest : IAsyncDisposable
{
    protected const string RoomKey = "key of the rooms";

    private readonly TestClock _clock = new();
    private readonly FaultCheck _faultCheck;
    private readonly List<TestPlayer> _players = [];
    private readonly HashSet<(string PlayerId, string MatchId)> _finished = [];
    private ClientConnection? _room;
    private int _matches;
    private AccountServer? _server;

    protected ServerTest() => _faultCheck = new FaultCheck(() =>
    {
        lock (Faults)
            return [.. Faults];
    });

    /// <summary>
    /// Whether the test provokes faults of the server, checks them itself and removes them from the list. Without this, the first fault fails the
    /// test.
    /// </summary>
    protected bool ExpectsFaults
    {
        set => _faultCheck.AreExpected = value;
    }

    /// <summary>The faults that the server has reported.</summary>
    protected List<string> Faults { get; } = [];

    /// <summary>The game's configuration. Tests fill in what they need before the first login.</summary>
    protected ConfigGameInfo Config { get; } = new();

    /// <summary>The file with the accounts, for tests that restart the server; null keeps them in memory.</summary>
    protected virtual string? File => null;

    /// <summary>The rewards for redeem codes.</summary>
    protected Dictionary<string, RewardList> Codes { get; } = [];

    /// <summary>How often the server has asked for a further match server.</summary>
    protected int RoomsWanted { get; private set; }

    /// <summary>The server's time in Unix seconds.</summary>
    protected long Now => _clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>The number of timers that are running on the server.</summary>
    protected int Timers => _clock.Timers;

    private protected AccountServer Server => _server ??= Start();

    public virtual async ValueTask DisposeAsync()
    {
        foreach (var player in _players)
            await player.DisposeAsync();

        if (_room != null)
            await _room.DisposeAsync();

        await Stop();
        ExpectsFaults = false;
        _faultCheck.Run();
        GC.SuppressFinalize(this);
    }

    protected void Wait(double seconds) => _clock.Advance(seconds);

    /// <summary>Logs a player in, as a new one if there is no token.</summary>
    protected Task<TestPlayer> Login(string token = "") => Login(new AuthenticatePlayerArgs { AccessToken = token, Locale = "DE" });

    /// <inheritdoc cref="TestPlayer.Connect"/>
    protected async Task<TestPlayer> Login(AuthenticatePlayerArgs args, string from = "")
    {
        var player = await TestPlayer.Connect(Server, from: from, faultCheck: _faultCheck);
        _players.Add(player);
        await player.Login(args);
        return player;
    }

    /// <summary>Logs in a new player with some progress.</summary>
    protected async Task<TestPlayer> Login(uint league, uint gold = 500, uint trophies = 0)
    {
        var player = await Login();
        await player.Change(account =>
        {
            (account.Player.Data.League, account.Player.Data.Gold, account.Player.Data.Trophies) = (league, gold, trophies);
            account.Player.Touch();
        });
        return player;
    }

    protected static Task Refuses(Func<Task> ask) => Refuses("", ask);

    /// <param name="reason">The error code, with the beginning of the message if that matters.</param>
    protected static async Task Refuses(string reason, Func<Task> ask)
    {
        var refusal = await Assert.ThrowsAsync<RequestException>(ask);
        Assert.StartsWith(reason, $"{refusal.Code} {refusal.Message}", StringComparison.Ordinal);
    }

    /// <summary>Reports the result of a match for a player, as match servers do.</summary>
    protected async Task Finish(TestPlayer player, PlayerExitArgs result)
    {
        result.PlayerID = player.Id;
        result.MatchID = result.MatchID.Length > 0 ? result.MatchID : $"match {_matches++}";
        if (_finished.Add((player.Id, result.MatchID)))
            await Send(player, result.MatchID);

        await IMatchRemote.Over(_room ??= await ConnectRoom(RoomKey)).PlayerExitRoom(result);
    }

    /// <summary>Lets a player find a match, and returns the profile that the match server receives.</summary>
    protected async Task<GetPlayerProfileAnswer> FindMatch(TestPlayer player)
    {
        await using var room = await ConnectRoom(RoomKey);
        var match = $"{Guid.NewGuid()}";
        await IRoomRemote.Over(room).OfferRoom(new DataRoom { Match = new DataMatchInfo { MatchId = match, Address = ":7001", GameMode = "solo", Ports = { new PortInfo { Port = 7001, Protocol = "UDP" } } } });
        await IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" });
        return (await IPlayerRemote.Over(room).PlayerEnterRoom(new PlayerEnterArgs { AccessToken = PlayerPass.Create(player.Welcome.Token, player.Id, match), MatchId = match })).Profile;
    }

    /// <summary>Notes that a player is in a match, as if the player had found it.</summary>
    protected async Task Send(TestPlayer player, string matchId) => await Server.Do(transaction =>
    {
        DueResults.Await(transaction, matchId, player.Id);
        return true;
    });

    protected Task<ClientConnection> ConnectRoom(string key)
    {
        var (client, server) = DuplexStream.CreatePair();
        Server.Accept(server);
        return ClientConnection.Open(client, new Dictionary<string, string> { [Backend.Hosting.RoomKey.Option] = key });
    }

    /// <summary>Ends the server. The next login starts it again.</summary>
    private protected async Task Stop()
    {
        if (_server != null)
            await _server.DisposeAsync();

        _server = null;
    }

    private protected virtual AccountServerOptions Configure(AccountServerOptions options) => options;

    private AccountServer Start() => new(Configure(new AccountServerOptions(Config, File)
    {
        Clock = _clock,
        Random = new Random(1),
        Report = (place, fault) =>
        {
            lock (Faults)
                Faults.Add(fault == null ? place : $"{place}: {fault}");
        },
        RoomKey = RoomKey,
        OpenRoom = () => RoomsWanted++,
        FindCode = Codes.GetValueOrDefault,
        IsForTests = true,
    }));
}
