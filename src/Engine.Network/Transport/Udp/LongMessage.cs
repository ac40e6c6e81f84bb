using System.Buffers.Binary;
using LiteNetLib;

namespace Engine.Network;

/// <summary>Joins a reliable message that does not fit into one packet. Its first packet is full and begins with the length of the whole.</summary>
/// <remarks>The library would do it, too, but keeps as many unfinished messages as a client cares to begin.</remarks>
/// <param name="largest">Whatever is longer is let pass and forgotten.</param>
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

    /// <summary>Takes the next packet of a channel; true when it is or completes a message.</summary>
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
