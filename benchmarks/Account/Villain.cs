using System.Net.Sockets;
using System.Text;
using Game.Account.Clans;
using Game.Account.Connection;
using Game.Account.Friends;
using Game.Account.Leagues;
using Game.Account.Matches;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.Support;
using Game.Account.Teams;
using Google.Protobuf;
using Protos;

namespace Benchmarks.Account;

/// <summary>
/// One of many simulated players of an attacker, all from one address. Each repeats the same action as fast as the server allows.
/// </summary>
internal sealed class Villain(int port, int chatPort)
{
    /// <summary>The address of the player whose logins are measured.</summary>
    public const string Neighbour = "127.0.0.7";

    private const string Address = "127.0.0.6";
    private const int Few = 50;
    private const int Many = 500;
    private const int LongestFrame = 60_000;
    private const string AllPopups = "GET /api/v1/games/1/popups?ids=contests,ducks,family,grow,letters,new_year,news,pockets,road,tower,treasure,trio,wheel HTTP/1.1\r\n\r\n";

    /// <summary>The attacks by name, with the number of simulated players and their action.</summary>
    public static readonly IReadOnlyDictionary<string, (int Count, Func<Villain, Task> Act)> Attacks = new Dictionary<string, (int, Func<Villain, Task>)>
    {
        ["nobody"] = (0, static _ => Task.CompletedTask),
        ["silent connections"] = (Many, static villain => PlayerConnection.Dial(villain.Port, Address)),
        ["long introductions"] = (Many, static villain => villain.TalkOfHimself()),
        ["chat connections"] = (Few, static villain => villain.OpenChat()),
        ["chat messages"] = (Few, static villain => villain.Chat()),
        ["new players"] = (Few, static villain => villain.BeAnother()),
        ["logins"] = (Few, static villain => villain.ComeAgain()),
        ["80 logins a second of a neighbour"] = (1, static villain => villain.KnockAllTheTime()),
        ["lines for the log"] = (2 * Many, static villain => villain.WriteIntoLog()),
        ["clans entered and left"] = (Few, static villain => villain.Do(villain.EnterAndLeave)),
        ["orders"] = (Many, static villain => villain.Do(static player => Order(player, "thicket.gems_small"))),
        ["orders for anything"] = (Few, static villain => villain.Do(static player => Order(player, new string('x', LongestFrame)))),
        ["letters"] = (Many, static villain => villain.Do(static player => ISupportTickets.Over(player).CreateTicket(new SupportTicket { Fields = { [1] = new string('x', 1000) } }))),
        ["matches"] = (Many, static villain => villain.Do(static player => IMatchmaking.Over(player).FindMatch(new FindMatchArgs { GameMode = "solo" }))),
        ["wishes to join"] = (Many, static villain => villain.Do(static player => ITeams.Over(player).AskToJoin(new AskToJoinTeam { RequesteePlayerId = First!.PlayerId }))),
        ["codes"] = (Many, static villain => villain.Do(static player => IRedeemCodes.Over(player).RedeemCode(new RedeemCodeArgs { Code = "GUESSED" }))),
        ["rankings"] = (Many, static villain => villain.Do(static player => IRankings.Over(player).GetTop(new GetTopArgs { PageSize = IRankings.PageSize }))),
        ["questions who is there"] = (Many, static villain => villain.Do(static player => IPlayerStatuses.Over(player).FindRecommendedPlayers())),
        ["searches for clans"] = (Many, static villain => villain.Do(static player => IClans.Over(player).SearchClans(new DefaultArgs { Parameter = "a" }))),
        ["nonsense"] = (Many, static villain => villain.Do(static player => ((ClientConnection)player).Send(new Route("metagame.nobody.knows"), ByteString.CopyFrom(new byte[LongestFrame])))),
        ["changes of team that nobody reads"] = (Few, static villain => villain.IsEven ? villain.Do(villain.ChangeTeam) : villain.BeDeaf()),
        ["logins that nobody reads"] = (Few, static villain => villain.IsEven ? villain.ComeAgainAsMember() : villain.BeDeaf()),
        ["accounts deleted"] = (Few, static villain => villain.Do(villain.Vanish)),
        ["the same section 1000 times"] = (Many, static villain => villain.Do(static player => IAccounts.Over(player).GetSections(new AccountSectionsArgs { Names = { Enumerable.Repeat(nameof(DataPlayer), 1000) } }))),
        ["clans of 5000 languages"] = (Many, static villain => villain.Do(static player => IClans.Over(player).RecommendClans(new RecommendClansArgs { Languages = { Enumerable.Range(0, 5000).Select(static i => $"{i}") } }))),
        ["answers to remember"] = (Many, static villain => villain.Do(villain.ChangeTeamByName)),
        ["pings of the chat"] = (Few, static villain => villain.Ping()),
        ["popups without a pause"] = (Many, static villain => villain.Flood(AllPopups)),
        ["pictures that nobody reads"] = (Many, static villain => villain.Flood("GET /files/popups/new_year/party.gif HTTP/1.1\r\n\r\n", isDeaf: true)),
        ["configurations that nobody reads"] = (Many, static villain => villain.Flood($"GET /config/{ConfigHash} HTTP/1.1\r\n\r\n", isDeaf: true)),
        ["pages"] = (Many, static villain => villain.Read("GET /config/0123 HTTP/1.1\r\n\r\n")),
        ["endless pages"] = (Many, static villain => villain.Read($"POST /config/ HTTP/1.1\r\nContent-Length: 2000000000\r\n\r\n{new string('x', LongestFrame)}")),
    };

    /// <summary>The attacker's first player, whose clan and chat all others use.</summary>
    private static Villain? First { get; set; }

    private static string ClanId { get; set; } = "";

    private static string ConfigHash { get; set; } = "";

    private static int _count;

    private readonly int _number = Interlocked.Increment(ref _count);

    private ClientConnection? _player;
    private Stream? _chat;
    private bool _isMember;
    private string _token = "";

    private int Port => port;

    private string PlayerId { get; set; } = "";

    private bool IsEven => _number % 2 == 0;

    /// <summary>Runs an attack until the process is killed.</summary>
    public static async Task Run(string attack, int port, int chatPort)
    {
        var (count, act) = Attacks[attack];
        First = new Villain(port, chatPort);
        try
        {
            await First.Do(static async player => ClanId = (await IClans.Over(player).CreateClan(new ClanCreationArgs { Name = "Foxes", AllowApplication = true, AutoApprove = true })).ClanId);
        }
        catch (RequestException)
        {
            // With the normal rules, a new player cannot create a clan.
        }

        Console.WriteLine();
        for (var i = 0; i < count; i++)
            _ = Task.Run(() => new Villain(port, chatPort).Repeat(act));

        await Task.Delay(Timeout.Infinite);
    }

    private static Task Order(IRequestSender player, string sku) => IPlayStore.Over(player).Order(new PlayOrder { Sku = sku, Price = 600, ExtendInfo = """{"o": ""}""" });

    private async Task EnterAndLeave(IRequestSender player)
    {
        await IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = ClanId });
        await IClans.Over(player).RemoveMember(new DefaultArgs { Parameter = PlayerId });
    }

    private async Task Repeat(Func<Villain, Task> act)
    {
        while (true)
        {
            try
            {
                await act(this);
            }
            catch (RequestException refusal) when (refusal.Code != QuenzaCodes.Unknown)
            {
                // After a refusal, the attacker tries again at once.
            }
            catch (Exception failure) when (failure is RequestException or IOException or SocketException or InvalidDataException or InvalidOperationException)
            {
                (_player, _chat) = (null, null);
            }
        }
    }

    private async Task Do(Func<IRequestSender, Task> ask)
    {
        if (_player == null)
        {
            var player = await PlayerConnection.Open(port, from: Address);
            var welcome = await ILogin.Over(player).Authenticate(new AuthenticatePlayerArgs { AccessToken = _token });
            (_player, _token, PlayerId, ConfigHash) = (player, welcome.Token, welcome.DataPlayer.Id, welcome.ConfigHash);
        }

        await ask(_player);
    }

    private Task BeAnother()
    {
        (_player, _token) = (null, "");
        return Do(static _ => Task.CompletedTask);
    }

    private async Task ComeAgain()
    {
        await Do(static _ => Task.CompletedTask);
        await _player!.DisposeAsync();
        _player = null;
    }

    /// <summary>Opens connections all the time, from the same address as the player whose logins are measured.</summary>
    private async Task KnockAllTheTime()
    {
        const int PerSecond = 80;
        using var pause = new PeriodicTimer(TimeSpan.FromSeconds(1.0 / PerSecond));
        while (await pause.WaitForNextTickAsync())
            _ = Knock();

        async Task Knock()
        {
            try
            {
                await using var line = await PlayerConnection.Dial(port, Neighbour);
            }
            catch (Exception failure) when (failure is IOException or SocketException)
            {
                // Failed attempts do not matter.
            }
        }
    }

    /// <summary>Sends requests whose route looks like a line of the server's log, and waits until the server ends the connection.</summary>
    private async Task WriteIntoLog()
    {
        await using var frames = new FrameStream(await PlayerConnection.Dial(port, Address), FrameStream.LongestFromServer);
        frames.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake() });
        for (var i = 1u; i < 2000; i++)
            frames.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = i, Route = "x\n[error]" } });

        while (await frames.Receive() != null)
        {
            // The attacker stays connected as long as the server allows.
        }
    }

    private async Task ComeAgainAsMember()
    {
        await EnterClan();
        await ComeAgain();
    }

    private async Task EnterClan()
    {
        if (_isMember)
            return;

        await Do(static player => IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = ClanId }));
        _isMember = true;
    }

    /// <summary>Creates a team, of which the server notifies the whole clan.</summary>
    private async Task ChangeTeam(IRequestSender player)
    {
        await EnterClan();
        await ITeams.Over(player).Create(new CreateTeamArgs { GameMode = "solo" });
    }

    /// <summary>Sends many connection options, which the server stores.</summary>
    private async Task TalkOfHimself()
    {
        await using var frames = new FrameStream(await PlayerConnection.Dial(port, Address), FrameStream.LongestFromServer);
        frames.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake { Options = { Enumerable.Range(0, 6000).ToDictionary(static i => $"{i:x}", static _ => "") } } });
        while (await frames.Receive() != null)
        {
            // The attacker stays connected as long as the server allows.
        }
    }

    /// <summary>Creates teams by requests with ids, whose responses the server must remember.</summary>
    private async Task ChangeTeamByName(IRequestSender player) =>
        await ITeams.Over(((ClientConnection)player).As(new Deed((ulong)Random.Shared.NextInt64(), Heard: 0, IsInDoubt: false))).Create(new CreateTeamArgs { GameMode = "solo" });

    private async Task Vanish(IRequestSender player)
    {
        await IAccounts.Over(player).ErasePlayerAccount();
        (_player, _token) = (null, "");
    }

    /// <summary>Logs in a member of the clan who never reads the messages from the server.</summary>
    private async Task BeDeaf()
    {
        await EnterClan();
        await _player!.DisposeAsync();
        while (true)
        {
            await using var frames = new FrameStream(await PlayerConnection.Dial(port, Address, mostUnread: 1 << 12), FrameStream.LongestFromServer);
            frames.Send(new ConnectionFrame { Handshake = new ConnectionFrame.Types.Handshake() });
            frames.Send(new ConnectionFrame { Request = new ConnectionFrame.Types.Request { Id = 1, Route = "metagame.playerHandler.authenticate", Args = new AuthenticatePlayerArgs { AccessToken = _token }.ToByteString() } });
            await Task.Delay(TimeSpan.FromSeconds(5));
        }
    }

    private async Task Ping()
    {
        _chat ??= await OpenChat(await Admit());
        _ = _chat.CopyToAsync(Stream.Null);
        byte[] pings = [.. Enumerable.Repeat(new MqttPacket(MqttPacketType.Ping, []).Write(), 1000).SelectMany(static ping => ping)];
        while (true)
            await _chat.WriteAsync(pings);
    }

    private async Task<Villain> Admit()
    {
        await Do(static _ => Task.CompletedTask);
        return this;
    }

    /// <summary>Sends requests without waiting for responses.</summary>
    /// <param name="isDeaf">Whether the responses are not even read.</param>
    private async Task Flood(string request, bool isDeaf = false)
    {
        using var client = new TcpClient(new System.Net.IPEndPoint(System.Net.IPAddress.Parse(Address), 0));
        if (isDeaf)
            client.ReceiveBufferSize = 1 << 12;

        await client.ConnectAsync("127.0.0.1", port);
        var stream = client.GetStream();
        if (!isDeaf)
            _ = stream.CopyToAsync(Stream.Null);

        var requests = Encoding.ASCII.GetBytes(string.Concat(Enumerable.Repeat(request, 20)));
        while (true)
            await stream.WriteAsync(requests);
    }

    /// <summary>Opens a chat connection, by default always as the same player.</summary>
    private Task<Stream> OpenChat(Villain? player = null) => PlayerConnection.OpenChat(chatPort, Address, (player ?? First!).PlayerId, (player ?? First!)._token);

    private async Task Chat()
    {
        if (_chat == null)
        {
            await Do(static player => IClans.Over(player).ApplyForClan(new ClanApplicationArgs { ClanId = ClanId }));
            _chat = await OpenChat(this);
            await _chat.WriteAsync(new MqttPacket(MqttPacketType.Subscribe, [0, 1, .. MqttPacket.Encode(ChatAddress.OfClan(ClanId)), 0]).Write());
            _ = _chat.CopyToAsync(Stream.Null);
        }

        var message = new ChatMessage { Type = ChatMessageType.UserMessage, Message = new string('x', 500) }.Write();
        await _chat.WriteAsync(MqttPacket.Publish(ChatAddress.OfClan(ClanId), 0, Encoding.UTF8.GetBytes(message)).Write());
    }

    private async Task Read(string request)
    {
        using var client = new TcpClient(new System.Net.IPEndPoint(System.Net.IPAddress.Parse(Address), 0));
        await client.ConnectAsync("127.0.0.1", port);
        var stream = client.GetStream();
        await stream.WriteAsync(Encoding.ASCII.GetBytes(request));
        await stream.CopyToAsync(Stream.Null);
    }
}
