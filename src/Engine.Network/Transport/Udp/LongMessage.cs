using System.Buffers.Binary;
using LiteNetLib;

namespace Engine.Network;

/// <summary>
/// Splits and joins reliable messages that do not fit into one packet. The first packet is full and begins with the length of the message.
/// </summary>
/// <remarks>The network library can do that too, but does not limit the number of unfinished messages that a client can start.</remarks>
/// <param name="largest">The maximum length in bytes; longer messages are skipped.</param>
internal sealed class LongMessage(int largest)
{
    private const int LengthSize = sizeof(uint);

    private byte[] _data = [];
    private uint _length;
    private uint _missing;

    public static void Send(NetPeer peer, byte channel, ReadOnlySpan<byte> message)
    {
        Span<byte> first = stackalloc byte[UdpSettings.FullPacket];
        BinaryPrimitives.WriteUInt32LittleEndian(first, (uint)message.Length);
        message[..(first.Length - LengthSize)].CopyTo(first[LengthSize..]);
        peer.Send(first, channel, DeliveryMethod.ReliableOrdered);
        for (var rest = message[(first.Length - LengthSize)..]; !rest.IsEmpty; rest = rest[Math.Min(first.Length, rest.Length)..])
            peer.Send(rest[..Math.Min(first.Length, rest.Length)], channel, DeliveryMethod.ReliableOrdered);
    }

    /// <summary>Adds the next packet of a channel; true when a message is complete.</summary>
    public bool Receive(ArraySegment<byte> packet, out ArraySegment<byte> message)
    {
        message = packet;
        if (_missing == 0)
        {
            if (packet.Count < UdpSettings.FullPacket)
                return true;

            _missing = _length = BinaryPrimitives.ReadUInt32LittleEndian(packet);
            packet = packet[LengthSize..];
            if (_length <= largest && _length > _data.Length)
                _data = new byte[_length];
        }

        var taken = (int)Math.Min(_missing, (uint)packet.Count);
        if (_length <= largest)
            packet[..taken].CopyTo(_data, (int)(_length - _missing));

        _missing -= (uint)taken;
        if (_missing > 0 || _length > largest)
            return false;

        message = new ArraySegment<byte>(_data, 0, (int)_length);
        return true;
    }
}
