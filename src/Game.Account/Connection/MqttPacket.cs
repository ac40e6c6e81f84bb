using System.Buffers.Binary;
using System.Text;

namespace Game.Account.Connection;

/// <summary>The type of an MQTT packet, stored in the upper half of its first byte.</summary>
public enum MqttPacketType
{
    Connect = 1,
    ConnectAnswer = 2,
    Publish = 3,

    /// <summary>Confirms a message sent with <see cref="MqttQuality.AtLeastOnce"/>.</summary>
    PublishAnswer = 4,

    /// <summary>The first of three steps that confirm a message sent with <see cref="MqttQuality.OnceAndOnceOnly"/>.</summary>
    PublishReceived = 5,
    PublishRelease = 6,
    PublishComplete = 7,

    Subscribe = 8,
    SubscribeAnswer = 9,
    Ping = 12,
    PingAnswer = 13,
    Disconnect = 14,
}

/// <summary>MQTT's quality of service: how reliably a message is delivered.</summary>
public enum MqttQuality
{
    /// <summary>Delivered at most once.</summary>
    BestEfforts = 0,

    AtLeastOnce = 1,
    OnceAndOnceOnly = 2,
}

/// <summary>A broker's answer to a login.</summary>
public enum MqttConnectionResponse
{
    Accepted = 0,
    UnacceptableProtocol = 1,
    IdentifierRejected = 2,
    BrokerUnavailable = 3,
    BadUsernameOrPassword = 4,
    NotAuthorized = 5,
}

/// <summary>One packet of MQTT 3.1 or 3.1.1.</summary>
public sealed class MqttPacket(MqttPacketType type, byte[] body, int flags = 0)
{
    private const int LongestBody = 1 << 14;
    private const int LengthBytes = 4;

    private const int Retained = 1;
    private const int Duplicate = 8;

    private int _position;

    public MqttPacketType Type => type;

    public MqttQuality Quality => (MqttQuality)((flags >> 1) & 3);

    /// <summary>True if the broker had stored the message for later subscribers.</summary>
    public bool IsRetained => (flags & Retained) != 0;

    public bool IsAtEnd => _position == body.Length;

    /// <param name="id">Identifies the message until it is confirmed. Omitted for <see cref="MqttQuality.BestEfforts"/>.</param>
    public static MqttPacket Publish(string topic, ushort id, ReadOnlySpan<byte> payload, MqttQuality quality = MqttQuality.BestEfforts, bool isRetained = false) =>
        new(MqttPacketType.Publish, [.. Encode(topic), .. quality > 0 ? Encode(id) : [], .. payload], ((int)quality << 1) | (isRetained ? Retained : 0));

    public static byte[] Encode(ushort number) => [(byte)(number >> 8), (byte)number];

    public static byte[] Encode(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        return [.. Encode(checked((ushort)bytes.Length)), .. bytes];
    }

    /// <summary>The same packet, marked as sent again.</summary>
    public MqttPacket Repeat() => type == MqttPacketType.Publish ? new MqttPacket(type, body, flags | Duplicate) : this;

    /// <summary>Waits for the next packet; null when the connection has ended.</summary>
    /// <exception cref="InvalidDataException">The packet is too long.</exception>
    public static async Task<MqttPacket?> Read(Stream stream, CancellationToken cancellation)
    {
        var head = new byte[1];
        if (await stream.ReadAsync(head, cancellation).ConfigureAwait(false) == 0)
            return null;

        var (first, length) = (head[0], 0);
        for (var i = 0; i < LengthBytes; i++)
        {
            await stream.ReadExactlyAsync(head, cancellation).ConfigureAwait(false);
            length |= (head[0] & 0x7F) << (7 * i);
            if (head[0] < 0x80)
                break;
        }

        if (length > LongestBody)
            throw new InvalidDataException($"A packet of {length} bytes is too long.");

        var body = new byte[length];
        await stream.ReadExactlyAsync(body, cancellation).ConfigureAwait(false);
        return new MqttPacket((MqttPacketType)(first >> 4), body, first & 15);
    }

    public byte[] Write()
    {
        var bytes = new List<byte> { (byte)(((int)type << 4) | flags) };
        var length = body.Length;
        do
        {
            bytes.Add((byte)((length & 0x7F) | (length > 0x7F ? 0x80 : 0)));
            length >>= 7;
        }
        while (length > 0);

        bytes.AddRange(body);
        return [.. bytes];
    }

    public byte ReadByte() => Take(1)[0];

    public ushort ReadNumber() => BinaryPrimitives.ReadUInt16BigEndian(Take(2));

    public string ReadText() => Encoding.UTF8.GetString(Take(ReadNumber()));

    public ReadOnlySpan<byte> ReadRest() => Take(body.Length - _position);

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count > body.Length - _position)
            throw new InvalidDataException("A packet is shorter than it says.");

        _position += count;
        return body.AsSpan(_position - count, count);
    }
}
