using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Security.Cryptography.X509Certificates;
using Backend.Hosting;
using Engine.Network;
using Game.Account.Cheats;
using Game.Account.Connection;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Game.Match.Network;
using Google.Protobuf;
using Protos;
using Thicket.Serve;

namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed class AccountHostTests : IGameNetworkClientObserver, IDisposable
{
    private static readonly RoleOptions Options = RoleOptions.Read(["--port", $"{FreePort.Find()}"], hasHost: false)!;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("player");
    private readonly MatchProgram _program;
    private GameNetworkClientRemote? _client;
    private Action? _enter;
    private string _scene = "";

    public AccountHostTests() => _program = new MatchProgram(isHeadless: true, Options, new RuntimeOptions { SkipsPresentation = true, PersistentFolder = _folder.FullName });

    [Fact]
    public void Players_find_a_match_in_a_room_that_opens_for_them()
    {
        using var accounts = new AccountHost(Options);
        Search(accounts, (player, match) => _program.Runtime.Post(() =>
        {
            _enter = () => Enter(player, match);
            _enter();
        })).Forget();

        // The room sends the arena's name only to players whom it admits.
        Until(() => _scene.Length > 0);
        _enter = null;
        _client!.Stop();
    }

    /// <summary>After an evening with many players, idle rooms would keep their memory forever.</summary>
    [Fact]
    public void A_room_that_nobody_needs_ends_and_leaves_its_place_to_the_next()
    {
        using var accounts = new AccountHost(Options);
        for (var evening = 0; evening < 2; evening++)
        {
            OpenRoom(accounts);
            Until(() => ServerOf(RoomsOf(accounts)[0]!) is { Server.IsOpen: true });
            accounts.EndIdleRooms(TimeSpan.FromHours(1));
            Assert.Equal(1, accounts.RoomCount);
            Until(() =>
            {
                accounts.EndIdleRooms(TimeSpan.Zero);
                return accounts.RoomCount == 0;
            });
        }
    }

    /// <summary>The account server sent players to a failed match server until the whole program ended, although others were free.</summary>
    [Fact]
    public void A_match_server_that_has_failed_gets_no_players()
    {
        using var other = new UdpClient(Options.Port);
        using var accounts = new AccountHost(Options);
        var cluster = accounts.CreateCluster();
        Assert.Equal(ServerDelegate.PortTaken, new MatchServer(_program, cluster, new StandaloneRoom(), guestMode: "").Run());
        Assert.Null(cluster.Connection);
    }

    /// <summary>The accounts then heard nothing more of its players, and in a cluster, sent nobody there.</summary>
    [Fact]
    public void A_match_server_goes_on_after_an_answer_that_makes_no_sense()
    {
        using var accounts = new AccountHost(Options);
        var cluster = new OddCluster(accounts.CreateCluster());
        var server = new MatchServer(_program, cluster, new StandaloneRoom(), guestMode: "");
        server.Begin();
        Until(() => cluster.Offers > 2);
        server.Server.Stop();
    }

    /// <summary>The whole program ended with it, and so did all other matches.</summary>
    [Fact]
    public void A_match_server_that_cannot_start_ends_alone()
    {
        var room = new RoomThread(accounts: null!, Options);
        Assert.True(SpinWait.SpinUntil(() => room.IsOver, TimeSpan.FromMinutes(1)));
    }

    /// <summary>Players at home then never heard of a rest, until the server was started again.</summary>
    [Fact]
    public void The_regular_checks_survive_a_fault()
    {
        using var scope = _program.Runtime.Enter();
        using var accounts = new AccountHost(Options, isPublic: true);
        File.WriteAllText(Path.Combine(_folder.FullName, "announcement.json"), """{"RestsUntil": 1798761600000}""");
        List<LogEntry> faults = [];
        _program.Runtime.Log.Received += faults.Add;
        var watching = Watch(accounts, Wait(ServerOf(accounts)), certificate: null!, hasChat: true);
        Until(() => faults.Count > 0 || watching.IsCompleted);
        Assert.False(watching.IsCompleted);
    }

    [Fact]
    public void The_players_own_program_asks_by_HTTP_as_it_does_of_any_server()
    {
        using var accounts = new AccountHost(Options);
        using var scope = _program.Runtime.Enter();
        File.WriteAllText(Path.Combine(_folder.CreateSubdirectory("web").FullName, "news.txt"), "Hello");
        var answer = WebRequest.Get($"{accounts.WebUrl}/files/news.txt").Send();
        Until(() => answer.IsDone);
        Assert.Equal("Hello", answer.Text);
    }

    [Theory]
    [InlineData(true, "")]
    [InlineData(false, QuenzaCodes.NotFound)]
    public void Testers_get_presents_from_programs_that_were_started_with_cheats(bool allowsCheats, string refusal)
    {
        _program.Runtime.Get<ServerDefines>().CheatsEnabled = allowsCheats;
        using var accounts = new AccountHost(Options);
        Assert.Equal(refusal, Wait(AskForPresents(accounts)));
    }

    [Fact]
    public void Whoever_calls_accounts_that_are_gone_hears_so_and_may_call_again()
    {
        var accounts = new AccountHost(Options);
        var room = IRoomRemote.Over(accounts.CreateCluster());

        // In a local game nobody else can join, so its lobby waits for 10 seconds only.
        Assert.Equal([10], Wait(room.GetGameConfig()).ConfigBattle.MatchmakingTimeouts.Values);
        accounts.Dispose();
        for (var i = 0; i < 2; i++)
            Assert.Throws<RequestException>(() => Wait(room.GetGameConfig()));
    }

    void IGameNetworkClientObserver.OnSceneChanged(string sceneName) => _scene = sceneName;

    /// <summary>On a busy machine, a room that has just opened may not answer before the client's timeout. The client then tries again.</summary>
    void IGameNetworkClientObserver.OnNetworkClientDisconnect(DisconnectReason reason) => _program.Runtime.Post(() => _enter?.Invoke());

    public void Dispose()
    {
        _program.Dispose();
        _folder.Delete(recursive: true);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "OpenRoom")]
    private static extern void OpenRoom(AccountHost accounts);

    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "Watch")]
    private static extern Task Watch(AccountHost accounts, AccountServer server, X509Certificate2 certificate, bool hasChat);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_server")]
    private static extern ref Task<AccountServer> ServerOf(AccountHost accounts);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_rooms")]
    private static extern ref RoomThread?[] RoomsOf(AccountHost accounts);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_server")]
    private static extern ref MatchServer? ServerOf(RoomThread room);

    /// <summary>Account servers whose answers to the offer of a room cannot be read.</summary>
    private sealed class OddCluster(QuenzaClusterServer accounts) : IClusterServerInterface
    {
        public int Offers { get; private set; }

        public Action Ready
        {
            set => accounts.Ready = value;
        }

        public void AddServer(string serverId) => accounts.AddServer(serverId);

        public void RemoveServer(string serverId) => accounts.RemoveServer(serverId);

        public Task<T> Send<T>(Route route, IMessage args) where T : IMessage<T>, new()
        {
            if (args is not DataRoom)
                return accounts.Send<T>(route, args);

            Offers++;
            return Task.FromException<T>(new InvalidDataException());
        }
    }

    private void Enter(AuthenticatePlayerAnswer player, DataMatchInfo match)
    {
        var (id, port) = (player.DataPlayer.Id, new ConnectionEndpoint(ConnectionProtocol.UDP, (ushort)match.Ports[0].Port));
        _client = new GameNetworkClientRemote("127.0.0.1", [port], match.MatchId, new PlayerCredentials(PlayerPass.Create(player.Token, id, match.MatchId), id));
        _client.AddObserver(this);
        _client.Connect();
    }

    private T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>Accounts and rooms run in real time. A client that ran faster would take them for disconnected.</summary>
    private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Thread.Sleep(4);
            _program.Runtime.Frame(0.004);
            return isSo();
        },
        TimeSpan.FromMinutes(10)));

    private static async Task<string> AskForPresents(AccountHost accounts)
    {
        var connection = await ClientConnection.Open(await accounts.Dial("", 0, CancellationToken.None).ConfigureAwait(false)).ConfigureAwait(false);
        await ILogin.Over(connection).Authenticate(new AuthenticatePlayerArgs()).ConfigureAwait(false);
        try
        {
            await ICheats.Over(connection).GiveMultipleRewards().ConfigureAwait(false);
            return "";
        }
        catch (RequestException failure)
        {
            return failure.Code;
        }
    }

    private static async Task Search(AccountHost accounts, Action<AuthenticatePlayerAnswer, DataMatchInfo> found)
    {
        var connection = await ClientConnection.Open(await accounts.Dial("", 0, CancellationToken.None).ConfigureAwait(false)).ConfigureAwait(false);
        var player = await ILogin.Over(connection).Authenticate(new AuthenticatePlayerArgs()).ConfigureAwait(false);
        connection.Pushed += (route, message) =>
        {
            if (route != IMatchmaking.Found.Route)
                return;

            // On a busy machine, the room may open only after the search has timed out. Then the player searches again.
            if (FindMatchAnswer.Parser.ParseFrom(message).MatchInfo is { } match)
                found(player, match);
            else
                Look().Forget();
        };
        await Look().ConfigureAwait(false);

        // New players have not unlocked this mode, but on their own machine they may play any mode.
        Task Look() => IMatchmaking.Over(connection).FindMatch(new FindMatchArgs { GameMode = "deathmatch" });
    }
}
