/*
 * Checks clan chat from the outside: real MQTT clients and an HTTP client talk to a listener
 * started on the test server. Join puts a player in a clan by editing the stored records, Connect
 * and Listen open connections as that player, and Say publishes through one of them. Connections
 * are kept in _clients in the order in which they were opened, and Say picks one by that index, so
 * adding or moving a Listen call changes who speaks. Messages heard go into a channel, from which
 * the tests read them in order of arrival.
 */
using System.Buffers;
using System.Text;
using System.Text.Json;
using System.Threading.Channels;
using Backend.Bans;
using Backend.Clans;
using Backend.Hosting;
using Game.Account.Clans;
using Game.Account.Connection;
using MQTTnet;
using MQTTnet.Formatter;

namespace Backend.Tests.Clans;

/// <summary>Tests the server with an independent MQTT client.</summary>
public sealed class ChatTests : ServerTest
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("chat");
    private readonly List<IMqttClient> _clients = [];
    private AccountListener? _listener;

    /// <summary>
    /// Created at first use, so that a test has one listener whose port all its clients share. Port
    /// 0 lets the system choose a free one, which is then read from Listener.Port.
    /// </summary>
    private AccountListener Listener => _listener ??= new AccountListener(Server, new ServerSecrets(_folder.FullName).LoadCertificate(), port: 0, isChat: true);

    public override async ValueTask DisposeAsync()
    {
        // Clients go before the listener they are connected to, and the server goes last. The
        // listener is null if a test never connected.
        _clients.ForEach(static client => client.Dispose());
        _listener?.Dispose();
        _folder.Delete(recursive: true);
        await base.DisposeAsync();
    }

    [Fact]
    public async Task Members_of_a_clan_hear_each_other_and_nobody_else_does()
    {
        // Eve belongs to another clan, so she can connect but must not get at what concerns the
        // otters.
        var (ann, bob, eve) = (await Join("otters"), await Join("otters"), await Join("foxes"));
        var (annHears, bobHears) = (await Listen(ann, "otters"), await Listen(bob, "otters"));
        // The refused attempt still takes a place in _clients: Ann is 0, Bob 1, this attempt 2 and
        // Eve's accepted connection 3.
        await Assert.ThrowsAnyAsync<Exception>(() => Listen(eve, "otters"));
        var eveHears = await Listen(eve, "foxes");

        // Three messages that must not arrive: one from an outsider, one with null fields and a
        // system message written by a player. None is awaited here; the first read below would
        // return one of them if it got through.
        await Say(3, "otters", new ChatMessage { Type = ChatMessageType.UserMessage, Message = "forged" });
        await _clients[0].PublishStringAsync(ChatAddress.OfClan("otters"), """{"type": 1, "id": null, "message": null}""");
        await Say(0, "otters", new ChatMessage { Type = ChatMessageType.SystemMessageKickedOut, Target = new UserInfo { PublicId = bob.Id } });
        // Ann claims to be Bob in both places that name the sender. The server must put her own id
        // there, and its own time.
        await Say(0, "otters", new ChatMessage { Type = ChatMessageType.UserMessage, Message = "Hello", PlayerId = bob.Id, Requestor = new UserInfo { PublicId = bob.Id } });
        foreach (var hears in new[] { annHears, bobHears })
            Assert.Equal(("Hello", ann.Id, Now), Summarize(await hears.ReadAsync()));

        // Bob's client stays connected and subscribed after he has left, so only the server can
        // keep the next message from him.
        await Join("", bob);
        await Server.Do(transaction =>
        {
            new ClanChat(transaction).Say("otters", new ChatMessage { Type = ChatMessageType.SystemMessageLeftClan });
            new ClanChat(transaction).Say("foxes", new ChatMessage { Type = ChatMessageType.SystemMessageJoinedClan });
            return true;
        });
        // Ann's and Eve's reads wait until the server's messages have arrived; only then is Bob's
        // channel checked for being empty. Eve's first message is the one for the foxes, so she
        // has heard nothing of the otters either.
        Assert.Equal(ChatMessageType.SystemMessageLeftClan, (await annHears.ReadAsync()).Type);
        Assert.Equal(ChatMessageType.SystemMessageJoinedClan, (await eveHears.ReadAsync()).Type);
        Assert.False(bobHears.TryRead(out _));
    }

    [Fact]
    public async Task Abuse_reaches_nobody_but_all_see_that_there_was_some()
    {
        var ann = await Join("otters");
        var hears = await Listen(ann, "otters");
        await Say(0, "otters", new ChatMessage { Type = ChatMessageType.UserMessage, Message = "You bastard!" });
        // The sender sets Blocked on harmless text. It arrives as false, because the server
        // decides on the flag and not the client.
        await Say(0, "otters", new ChatMessage { Type = ChatMessageType.UserMessage, Message = "Sorry.", Blocked = true });
        Assert.Equal(("", true), Moderation(await hears.ReadAsync()));
        Assert.Equal(("Sorry.", false), Moderation(await hears.ReadAsync()));
        // The stored history must be free of the text too, not just the live message.
        Assert.DoesNotContain("bastard", await Read(ann, "otters"));

        static (string, bool) Moderation(ChatMessage message) => (message.Message, message.Blocked);
    }

    [Fact]
    public async Task What_a_muted_player_writes_reaches_nobody_and_a_banned_one_hears_nothing()
    {
        var ann = await Join("otters");
        var hears = await Listen(ann, "otters");
        // Replace puts in a whole new record, so the later ban does not carry the mute along.
        await Decide(new ModerationRecord { MutedUntil = Now + 60 });
        await Say(0, "otters", new ChatMessage { Type = ChatMessageType.UserMessage, Message = "You fool!" });
        Assert.True(await hears.ReadAsync() is { Message: "", Blocked: true });
        // Brings the time to exactly MutedUntil, at which the player may already write again.
        Wait(60);
        await Say(0, "otters", new ChatMessage { Type = ChatMessageType.UserMessage, Message = "Hello" });
        Assert.True(await hears.ReadAsync() is { Message: "Hello", Blocked: false });

        await Decide(new ModerationRecord { BannedUntil = Now + 60 });
        // The token is Ann's own and was accepted before, so the ban alone is the reason for the
        // refusal. The history is closed to her as well.
        await Assert.ThrowsAnyAsync<Exception>(() => Connect(ann.Id, ann.Welcome.Token));
        Assert.Null(await Read(ann, "otters"));

        Task Decide(ModerationRecord record) => ann.Change(account => account.Get<ModerationRecord>().Replace(record));
    }

    [Fact]
    public async Task Members_can_read_what_was_said_before()
    {
        var (ann, eve) = (await Join("otters"), await Join("foxes"));
        await Server.Do(static transaction =>
        {
            // More messages than one request returns: of 0 to 149, a limit of 40 gives 149 down to
            // 110, the latest first.
            for (var i = 0; i < 150; i++)
                new ClanChat(transaction).Say("otters", new ChatMessage { Message = $"{i}" });

            return true;
        });

        // Each entry holds the message as a string of JSON in "payload", so it is decoded twice:
        // first the list, then each payload.
        var history = JsonSerializer.Deserialize<Dictionary<string, string>[]>((await Read(ann, "otters"))!)!;
        Assert.Equal(Enumerable.Range(0, 40).Select(static i => $"{149 - i}"), history.Select(static entry => ChatMessage.Read(Encoding.UTF8.GetBytes(entry["payload"]))!.Message));
        Assert.Null(await Read(eve, "otters"));
    }

    [Fact]
    public async Task Nobody_gets_in_by_a_name_alone()
    {
        // Bob's token is valid, but for Bob. The last connection, with Ann's own token, shows that
        // the token made the difference.
        var (ann, bob) = (await Join("otters"), await Join("otters"));
        await Assert.ThrowsAnyAsync<Exception>(() => Connect(ann.Id, bob.Welcome.Token));
        await Assert.ThrowsAnyAsync<Exception>(() => Connect(ann.Id, ""));
        await Connect(ann.Id, ann.Welcome.Token);
    }

    private static (string Message, string PlayerId, long Time) Summarize(ChatMessage message)
    {
        // The sender is named twice in a message, and both must agree.
        Assert.Equal(message.PlayerId, message.Requestor!.PublicId);
        return (message.Message, message.PlayerId, message.Timestamp);
    }

    /// <summary>Moves a player into a clan, out of the previous one.</summary>
    private async Task<TestPlayer> Join(string clanId, TestPlayer? player = null)
    {
        player ??= await Login();
        await Server.Do(transaction =>
        {
            // Works on the account and the clan's record in one transaction, as each of them says
            // who is a member.
            var (book, clan) = (new ClanBook(transaction), transaction.Find(player.Id)!.Account.Clan);
            if (book.Find(clan.Data.Id) is { } left)
            {
                left.Members.Remove(left.FindMember(player.Id));
                // Add also stores a record that was already in the book, here and for the clan
                // entered below.
                book.Add(left);
            }

            clan.Data.Id = clanId;
            clan.Touch();
            // An empty id means that the player only leaves.
            if (clanId.Length == 0)
                return true;

            var entered = book.Find(clanId) ?? new ClanRecord { Id = clanId };
            entered.Members.Add(new MemberRecord { PlayerId = player.Id });
            book.Add(entered);
            return true;
        });
        return player;
    }

    private async Task<IMqttClient> Connect(string playerId, string token)
    {
        var client = new MqttClientFactory().CreateMqttClient();
        // Added before connecting, so that a client whose connection fails is disposed of as well.
        _clients.Add(client);
        // The player's address serves as both client id and user name, and the token as password.
        // Any certificate is accepted, since the test's own is not issued by an authority the
        // system knows.
        var options = new MqttClientOptionsBuilder()
            .WithTcpServer("127.0.0.1", Listener.Port)
            .WithProtocolVersion(MqttProtocolVersion.V310)
            .WithTlsOptions(static tls => tls.WithCertificateValidationHandler(static _ => true))
            .WithClientId(ChatAddress.OfPlayer(playerId))
            .WithCredentials(ChatAddress.OfPlayer(playerId), token);
        var result = await client.ConnectAsync(options.Build());
        // A refusal can come back as a result code instead of an exception. It is turned into one
        // so that tests can expect both in the same way.
        return result.ResultCode == MqttClientConnectResultCode.Success ? client : throw new InvalidOperationException($"{result.ResultCode}");
    }

    private async Task<ChannelReader<ChatMessage>> Listen(TestPlayer player, string clanId)
    {
        var heard = Channel.CreateUnbounded<ChatMessage>();
        var client = await Connect(player.Id, player.Welcome.Token);
        // Attached before subscribing, so that no message is lost in between.
        client.ApplicationMessageReceivedAsync += received =>
        {
            heard.Writer.TryWrite(ChatMessage.Read(received.ApplicationMessage.Payload.ToArray())!);
            return Task.CompletedTask;
        };
        var result = await client.SubscribeAsync(ChatAddress.OfClan(clanId));
        // A subscription that is not granted fails this assertion, which is the exception a test
        // expects when it listens to a foreign clan.
        Assert.All(result.Items, static item => Assert.Equal(MqttClientSubscribeResultCode.GrantedQoS0, item.ResultCode));
        return heard.Reader;
    }

    private Task Say(int client, string clanId, ChatMessage message) => _clients[client].PublishStringAsync(ChatAddress.OfClan(clanId), message.Write());

    private async Task<string?> Read(TestPlayer player, string clanId)
    {
        var topic = ChatAddress.OfClan(clanId);
        using var web = new HttpClient();
        // The pass is made from token, player and topic, and the same player and topic appear in
        // the address. History is asked for over plain HTTP on the port that also takes MQTT over
        // TLS.
        web.DefaultRequestHeaders.Authorization = new("Bearer", PlayerPass.Create(player.Welcome.Token, player.Id, topic));
        using var answer = await web.GetAsync($"http://127.0.0.1:{Listener.Port}/history/{topic}?userid={ChatAddress.OfPlayer(player.Id)}&limit=40");
        // Null stands for any refusal, whatever its status.
        return answer.IsSuccessStatusCode ? await answer.Content.ReadAsStringAsync() : null;
    }
}
