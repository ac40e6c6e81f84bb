/*
 * Plays the broker's side of an MQTT conversation by hand against a real MqttClient. The
 * constructor takes the broker's end of the stream from a local dialer and finishes the handshake,
 * so a test starts with a connected client. From there Say writes packets to the client and Hear
 * takes the next one it wrote, so a test has to hear packets in the order in which they were sent.
 * Waiting goes through Until, which runs frames of the test runtime.
 */
using Game.Account.Connection;
using Game.Metagame.Connection;

namespace Game.Metagame.Tests.Connection;

/// <summary>The client at a broker that uses the acknowledged qualities of service.</summary>
public sealed class MqttTests : RuntimeTest
{
    private readonly MqttClient _client;
    /// <summary>
    /// Null until the dialer's callback runs, so the constructor waits for it before the first
    /// Hear.
    /// </summary>
    private Stream? _broker;

    public MqttTests()
    {
        Runtime.Set<IMetagameDialer>(new LocalDialer(stream => _broker = stream));
        _client = new MqttClient("ann", " ", "secret");
        var connecting = _client.Connect("localhost", ConnectionSockets.ChatPort);
        Until(() => _broker != null);
        var introduction = Hear(MqttPacketType.Connect);
        // The tuple is evaluated from left to right, so the reads follow the packet: protocol
        // name, version 3, flags 2 (a clean session only), keep-alive 30 seconds, client id.
        // IsAtEnd then shows that neither the blank user name nor the password was sent.
        Assert.Equal(("MQIsdp", 3, 2, 30, "ann"), (introduction.ReadText(), introduction.ReadByte(), introduction.ReadByte(), introduction.ReadNumber(), introduction.ReadText()));
        Assert.True(introduction.IsAtEnd);
        Say(new MqttPacket(MqttPacketType.ConnectAnswer, [0, 0]));
        Until(() => connecting.IsCompletedSuccessfully);
    }

    public override void Dispose()
    {
        _client.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_message_is_said_again_until_it_has_arrived()
    {
        var publishing = _client.Publish("topic", "hello"u8, MqttQuality.AtLeastOnce);
        var id = ReadId(Hear(MqttPacketType.Publish));
        // Six seconds without an answer are enough for the client to repeat the message, and the
        // repetition must carry the same id.
        Frames(1, seconds: 6);
        Assert.Equal(id, ReadId(Hear(MqttPacketType.Publish)));
        Assert.False(publishing.IsCompleted);
        Say(new MqttPacket(MqttPacketType.PublishAnswer, MqttPacket.Encode(id)));
        Until(() => publishing.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_message_arrives_exactly_once()
    {
        var publishing = _client.Publish("topic", "hello"u8, MqttQuality.OnceAndOnceOnly);
        var id = ReadId(Hear(MqttPacketType.Publish));
        Say(new MqttPacket(MqttPacketType.PublishReceived, MqttPacket.Encode(id)));
        Assert.Equal(id, Hear(MqttPacketType.PublishRelease).ReadNumber());
        // The release is only half of the exchange: publishing stays open until the broker says
        // that it is complete.
        Assert.False(publishing.IsCompleted);
        Say(new MqttPacket(MqttPacketType.PublishComplete, MqttPacket.Encode(id)));
        Until(() => publishing.IsCompletedSuccessfully);

        var (arrivals, isWanted) = (0, false);
        _client.PublishArrived += _ =>
        {
            arrivals++;
            return isWanted;
        };
        // Now the broker sends. The first arrival is unwanted, so the repeated message reaches the
        // handler again; the second repetition is acknowledged but not handed over. Three sendings
        // thus give 2 arrivals.
        var message = MqttPacket.Publish("topic", 7, "hello"u8, MqttQuality.OnceAndOnceOnly);
        Say(message);
        Until(() => arrivals == 1);
        isWanted = true;
        foreach (var _ in new int[2])
        {
            Say(message.Repeat());
            Assert.Equal(7, Hear(MqttPacketType.PublishReceived).ReadNumber());
        }

        Assert.Equal(2, arrivals);
        Say(new MqttPacket(MqttPacketType.PublishRelease, MqttPacket.Encode(7)));
        Assert.Equal(7, Hear(MqttPacketType.PublishComplete).ReadNumber());
    }

    [Fact]
    public void Nonsense_ends_the_connection_and_all_that_waits()
    {
        var (lost, subscribing) = (false, _client.Subscribe("topic"));
        _client.ConnectionLost += () => lost = true;
        // One byte is too short for the two-byte packet id.
        Say(new MqttPacket(MqttPacketType.PublishAnswer, [1]));
        Until(() => lost);
        Assert.IsType<MqttException>(subscribing.Exception!.InnerException);
        Assert.True(_client.Publish("topic", "hello"u8).IsFaulted);
    }

    private static ushort ReadId(MqttPacket message)
    {
        message.ReadText();
        return message.ReadNumber();
    }

    private void Say(MqttPacket packet) => _broker!.Write(packet.Write());

    private MqttPacket Hear(MqttPacketType type)
    {
        var hearing = MqttPacket.Read(_broker!, CancellationToken.None);
        Until(() => hearing.IsCompleted);
        var packet = hearing.GetAwaiter().GetResult()!;
        Assert.Equal(type, packet.Type);
        return packet;
    }

    /// <summary>
    /// Frames of zero seconds let the client work without moving the test's clock, so waiting
    /// triggers no repetition. The limit of 60 seconds is real time.
    /// </summary>
    private void Until(Func<bool> isSo) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            Frames(1, seconds: 0);
            return isSo();
        },
        TimeSpan.FromSeconds(60)));
}
