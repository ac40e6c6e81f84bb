using System.Threading.Channels;
using Backend.Bans;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>A player's connection to the clan chat, which speaks MQTT.</summary>
/// <remarks>
/// It supports the part of MQTT that the game's client uses: messages delivered at most once, and one topic per clan. A broker library would allocate
/// memory for any length that an unknown client claims, and would have access rules of its own.
/// </remarks>
/// <param name="admitted">Called once the player has logged in, with whether the player has ever finished a match.</param>
internal sealed class ChatConnection(World world, Stream stream, Caller caller, Action<bool> admitted)
{
    private const int MaxUnsentMessages = 200;
    private const int LongestId = 64;
    private const double KeepAliveTolerance = 1.5;
    private const int DefaultKeepAliveSeconds = 60;
    private const int MaxKeepAliveSeconds = 600;
    private const byte Refused = 0x80;
    private const byte HasName = 0x80;
    private const byte HasPassword = 0x40;
    private const byte HasWill = 0x04;

    /// <summary>The rate limit for messages, higher than anybody types. It keeps
    /// one player from pushing the other messages out of the history.</summary>
    private static readonly RateLimit Messages = new(ChatRules.MessagesAtOnce, ChatRules.MessagesAtOnce * ChatRules.SecondsPerMessage);

    private static readonly TimeSpan LongestFarewell = TimeSpan.FromSeconds(5);

    private readonly CancellationTokenSource _ending = new();

    /// <summary>Packets to send. Continuations run synchronously, so the thread that
    /// adds a packet also writes it, as long as the socket accepts it at once.</summary>
    private readonly Channel<byte[]> _outgoing = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MaxUnsentMessages) { SingleReader = true, AllowSynchronousContinuations = true });

    private bool _hasPlayed;

    public string PlayerId { get; private set; } = "";

    /// <summary>The clan whose chat the player receives. Set by <see cref="ChatListeners"/>.</summary>
    public string ClanId { get; set; } = "";

    public async Task Serve()
    {
        using var end = caller.Ending.Token.Register(Kick);
        var cancellation = _ending.Token;
        var writing = Task.Run(() => Write(cancellation), cancellation);
        try
        {
            if (await MqttPacket.Read(stream, cancellation).ConfigureAwait(false) is not { Type: MqttPacketType.Connect } introduction
                || await Admit(introduction).ConfigureAwait(false) is not { } patience)
                return;

            using var silence = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
            MqttPacket? packet;
            do
            {
                await caller.TakeTurn().ConfigureAwait(false);
                silence.CancelAfter(patience);
                packet = await MqttPacket.Read(stream, silence.Token).ConfigureAwait(false);
            }
            while (packet != null && await Answer(packet).ConfigureAwait(false));
        }
        catch (IOException)
        {
            // The player has disconnected.
        }
        finally
        {
            _outgoing.Writer.TryComplete();
            _ending.CancelAfter(LongestFarewell);
            await writing.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            await world.Do(transaction =>
            {
                transaction.Shared<ChatListeners>().Remove(this);
                return true;
            }).ConfigureAwait(false);
        }
    }

    /// <summary>Queues a packet, which may be shared with other connections. Disconnects a player whose queue is full.</summary>
    public void Hear(byte[] packet)
    {
        if (!_outgoing.Writer.TryWrite(packet))
            Kick();
    }

    public void Kick() => _ending.CancelAsync();

    private bool Send(MqttPacket packet) => _outgoing.Writer.TryWrite(packet.Write());

    /// <returns>The longest allowed silence between two packets; null if the login is refused.</returns>
    private async Task<TimeSpan?> Admit(MqttPacket introduction)
    {
        introduction.ReadText();
        introduction.ReadByte();
        var flags = introduction.ReadByte();
        var silence = introduction.ReadNumber();
        introduction.ReadText();
        if ((flags & HasWill) != 0)
            throw new InvalidDataException("Nobody leaves a last will here.");

        var user = (flags & HasName) != 0 ? ChatAddress.FindPlayer(introduction.ReadText()) : null;
        var token = (flags & HasPassword) != 0 ? introduction.ReadText() : "";
        var isOwner = user != null && await world.Do(transaction => Enter(transaction, user, token), caller.Origin).ConfigureAwait(false);
        Send(new MqttPacket(MqttPacketType.ConnectAnswer, [0, (byte)(isOwner ? MqttConnectionResponse.Accepted : MqttConnectionResponse.BadUsernameOrPassword)]));
        if (!isOwner)
            return null;

        admitted(_hasPlayed);
        return TimeSpan.FromSeconds(KeepAliveTolerance * (silence == 0 ? DefaultKeepAliveSeconds : Math.Min((int)silence, MaxKeepAliveSeconds)));
    }

    private bool Enter(Transaction transaction, string user, string token)
    {
        if (transaction.Find(user) is not { } player || !player.TokenHash.AsSpan().SequenceEqual(LoginToken.HashOf(token)) || ModerationRules.IsBanned(player.Account, transaction.Now))
            return false;

        (PlayerId, _hasPlayed) = (user, player.HasPlayed);
        transaction.Shared<ChatListeners>().Enter(this);
        return true;
    }

    /// <summary>Handles one packet. False if it ends the connection.</summary>
    private async Task<bool> Answer(MqttPacket packet)
    {
        switch (packet.Type)
        {
            case MqttPacketType.Ping:
                return Send(new MqttPacket(MqttPacketType.PingAnswer, []));
            case MqttPacketType.Subscribe:
                var answer = new List<byte> { packet.ReadByte(), packet.ReadByte() };
                while (!packet.IsAtEnd)
                {
                    await caller.TakeTurn().ConfigureAwait(false);
                    answer.Add(await Listen(packet.ReadText()).ConfigureAwait(false) ? (byte)0 : Refused);
                    packet.ReadByte();
                }

                return Send(new MqttPacket(MqttPacketType.SubscribeAnswer, [.. answer]));
            case MqttPacketType.Publish when packet.Quality == MqttQuality.BestEfforts:
                var clanId = ChatAddress.FindClan(packet.ReadText());
                if (clanId != null && ChatMessage.Read(packet.ReadRest()) is { } message && IsProper(message) && ChatRules.Moderate(message) is var moderated)
                    await world.Do(transaction => Say(transaction, clanId, moderated), caller.Origin).ConfigureAwait(false);

                return true;
            default:
                return false;
        }
    }

    private Task<bool> Listen(string topic) => world.Do(
        transaction => ChatAddress.FindClan(topic) is { } clanId && new ClanChat(transaction).IsMember(PlayerId, clanId) && transaction.Shared<ChatListeners>().Listen(clanId, this),
        caller.Origin);

    /// <summary>Accepts only the message types that players send themselves, within the length limits.</summary>
    private static bool IsProper(ChatMessage message) =>
        message.Id.Length <= LongestId
        && message.Message.Length <= ChatRules.LongestMessage
        && message.Type is (ChatMessageType.UserMessage or ChatMessageType.StickerMessage or ChatMessageType.SystemMessageTeamInvite or ChatMessageType.MetaSystemMessageTeamInviteAccepted);

    private bool Say(Transaction transaction, string clanId, ChatMessage message)
    {
        var chat = new ClanChat(transaction);
        if (!chat.IsMember(PlayerId, clanId) || !transaction.Count("chat", PlayerId, Messages))
            return false;

        // A retry: the client lost the connection before it received its own message.
        if (chat.Find(clanId, message.Id) is { } heard)
        {
            Hear(ClanChat.Pack(clanId, heard));
            return true;
        }

        var player = transaction.Find(PlayerId)!;
        var isBlocked = message.Blocked || (message.ShouldModerate && ModerationRules.IsMuted(player.Account, transaction.Now));
        chat.Say(clanId, new ChatMessage
        {
            Id = message.Id,
            Type = message.Type,
            Message = isBlocked ? "" : message.Message,
            Blocked = isBlocked,
            Timestamp = transaction.Now,
            PlayerId = PlayerId,
            Requestor = new UserInfo { PublicId = PlayerId, Name = player.Account.Player.Data.Name },
        });
        return true;
    }

    private async Task Write(CancellationToken cancellation)
    {
        await foreach (var packet in _outgoing.Reader.ReadAllAsync(cancellation).ConfigureAwait(false))
            await stream.WriteAsync(packet, cancellation).ConfigureAwait(false);
    }
}
