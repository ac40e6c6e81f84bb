using System.Text;
using System.Threading.Channels;
using Backend.Hosting;
using Backend.Storage;
using Game.Account.Clans;
using Game.Account.Connection;

namespace Backend.Clans;

/// <summary>A player's connection to the clan chat, which speaks MQTT.</summary>
/// <remarks>
/// It knows as much of it as the game's own client needs: messages that arrive once at the most, and one topic for each clan. A broker from elsewhere
/// sets memory aside for whatever length a stranger claims, and would keep rules of its own about who may come.
/// </remarks>
/// <param name="admitted">Hears that the player is who he says.</param>
internal sealed class ChatConnection(World world, Stream stream, Action admitted)
{
    private const int MostUnheard = 200;
    private const int LongestMessage = 500;
    private const int LongestId = 64;
    private const int MessagesAtOnce = 5;
    private const double SecondsPerMessage = 2;
    private const double PatienceWithSilence = 1.5;
    private const int DefaultSilence = 60;
    private const byte Refused = 0x80;
    private const byte HasName = 0x80;
    private const byte HasPassword = 0x40;
    private const byte HasWill = 0x04;

    private readonly Channel<byte[]> _outgoing = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MostUnheard) { SingleReader = true, FullMode = BoundedChannelFullMode.Wait });
    private double _allowance = MessagesAtOnce;
    private long _lastMessage;

    public string PlayerId { get; private set; } = "";

    public async Task Serve(CancellationToken cancellation)
    {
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
                silence.CancelAfter(patience);
                packet = await MqttPacket.Read(stream, silence.Token).ConfigureAwait(false);
            }
            while (packet != null && await Answer(packet).ConfigureAwait(false));
        }
        catch (IOException)
        {
            // The player is gone.
        }
        finally
        {
            _outgoing.Writer.TryComplete();
            await writing.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            await world.Do(transaction =>
            {
                transaction.Shared<ChatListeners>().Remove(this);
                return true;
            }).ConfigureAwait(false);
        }
    }

    /// <summary>Sends a message on its way; who has let too many wait does not listen any more.</summary>
    public void Hear(string clanId, string message)
    {
        if (!Send(MqttPacket.Publish(ChatAddress.OfClan(clanId), 0, Encoding.UTF8.GetBytes(message))))
            stream.Dispose();
    }

    private bool Send(MqttPacket packet) => _outgoing.Writer.TryWrite(packet.Write());

    /// <returns>How long the player may say nothing; none when he is not let in.</returns>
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
        var isOwner = user != null && await world.Do(transaction => transaction.Find(user)?.TokenHash.AsSpan().SequenceEqual(LoginToken.HashOf(token)) ?? false).ConfigureAwait(false);
        Send(new MqttPacket(MqttPacketType.ConnectAnswer, [0, (byte)(isOwner ? MqttConnectionResponse.Accepted : MqttConnectionResponse.BadUsernameOrPassword)]));
        if (!isOwner)
            return null;

        PlayerId = user!;
        admitted();
        return TimeSpan.FromSeconds(PatienceWithSilence * (silence == 0 ? DefaultSilence : silence));
    }

    /// <summary>False when the player does what he has to leave for.</summary>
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
                    answer.Add(await Listen(packet.ReadText()).ConfigureAwait(false) ? (byte)0 : Refused);
                    packet.ReadByte();
                }

                return Send(new MqttPacket(MqttPacketType.SubscribeAnswer, [.. answer]));
            case MqttPacketType.Publish when packet.Quality == MqttQuality.BestEfforts:
                var clanId = ChatAddress.FindClan(packet.ReadText());
                if (clanId != null && ChatMessage.Read(packet.ReadRest()) is { } message && IsAllowed(message))
                    await world.Do(transaction => Say(transaction, clanId, message)).ConfigureAwait(false);

                return true;
            default:
                return false;
        }
    }

    private Task<bool> Listen(string topic) => world.Do(transaction =>
    {
        if (ChatAddress.FindClan(topic) is not { } clanId || !new ClanChat(transaction).IsMember(PlayerId, clanId))
            return false;

        transaction.Shared<ChatListeners>().Add(clanId, this);
        return true;
    });

    /// <summary>Players speak of nothing but themselves, and not all the time.</summary>
    private bool IsAllowed(ChatMessage message)
    {
        var now = world.Options.Clock.GetTimestamp();
        _allowance = Math.Min(MessagesAtOnce, _allowance + world.Options.Clock.GetElapsedTime(_lastMessage, now).TotalSeconds / SecondsPerMessage);
        _lastMessage = now;
        if (_allowance < 1
            || message.Id.Length > LongestId
            || message.Message.Length > LongestMessage
            || message.Type is not (ChatMessageType.UserMessage or ChatMessageType.StickerMessage or ChatMessageType.SystemMessageTeamInvite or ChatMessageType.MetaSystemMessageTeamInviteAccepted))
            return false;

        _allowance--;
        return true;
    }

    private bool Say(Transaction transaction, string clanId, ChatMessage message)
    {
        var chat = new ClanChat(transaction);
        if (!chat.IsMember(PlayerId, clanId))
            return false;

        chat.Say(clanId, new ChatMessage
        {
            Id = message.Id,
            Type = message.Type,
            Message = message.Message,
            Timestamp = transaction.Now,
            PlayerId = PlayerId,
            Requestor = new UserInfo { PublicId = PlayerId, Name = transaction.Find(PlayerId)!.Account.Player.Data.Name },
        });
        return true;
    }

    private async Task Write(CancellationToken cancellation)
    {
        await foreach (var packet in _outgoing.Reader.ReadAllAsync(cancellation).ConfigureAwait(false))
            await stream.WriteAsync(packet, cancellation).ConfigureAwait(false);
    }
}
