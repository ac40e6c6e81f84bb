using System.Runtime.InteropServices;
using LiteNetLib;

namespace Engine.Network;

/// <summary>Implements the four channels on one UDP connection.</summary>
/// <param name="peer">The network library's object for the connection.</param>
/// <param name="connectionId">The connection id for users of the transport.</param>
/// <param name="isClient">Whether the other end is a client, whose messages must be smaller.</param>
internal sealed class UdpPeer(NetPeer peer, int connectionId, bool isClient)
{
    /// <summary>Every unreliable packet begins with its channel number; this bit marks a piece of a split message.</summary>
    private const byte PieceFlag = 0x80;

    private readonly byte[] _packet = new byte[NetConstants.MaxPacketSize];
    private readonly int[] _sent = new int[UdpSettings.ReliableChannels];
    private readonly int[] _received = new int[UdpSettings.ReliableChannels];
    private readonly LongMessage[] _long = [new(TransportLimits.MessageSize(0, isClient)), new(TransportLimits.MessageSize(2, isClient))];
    private SplitMessageReceiver? _pieces;
    private ushort _splitCount;
    private int[]? _announced;

    public int ConnectionId => connectionId;

    public NetPeer Connection => peer;

    /// <summary>On a server, the seal of the client's address.</summary>
    public uint Seal { get; set; }

    /// <summary>Tracks whether the other end still receives packets.</summary>
    public PeerHearing Hearing { get; } = new(Environment.TickCount64);

    /// <summary>The number of reliable packets in the send queue.</summary>
    public int Unsent => peer.GetPacketsCountInReliableQueue(0, ordered: true) + peer.GetPacketsCountInReliableQueue(1, ordered: true);

    /// <summary>Whether the other end has said farewell and all of its earlier reliable messages have arrived.</summary>
    public bool IsFinished => _announced is not null && _received.AsSpan().SequenceEqual(_announced);

    public bool Send(int channelId, ReadOnlySpan<byte> data)
    {
        if (!TransportLimits.Allow(channelId, data.Length, !isClient) || peer.ConnectionState != ConnectionState.Connected)
            return false;

        if (NetworkChannels.IsReliable(channelId))
        {
            var channel = channelId / 2;
            _sent[channel]++;
            if (data.Length < UdpSettings.FullPacket)
                peer.Send(data, (byte)channel, DeliveryMethod.ReliableOrdered);
            else
                LongMessage.Send(peer, (byte)channel, data);
        }
        else
        {
            SendUnreliable(channelId, data);
        }

        return true;
    }

    /// <summary>Sends the numbers of reliable messages so far, so that the other end disconnects only after it has received them all.</summary>
    public void SayFarewell() =>
        peer.Send(MemoryMarshal.AsBytes(_sent.AsSpan()), UdpSettings.FarewellChannel, DeliveryMethod.ReliableOrdered);

    /// <summary>Handles a packet; true when a message is complete.</summary>
    public bool Receive(ArraySegment<byte> packet, byte channel, DeliveryMethod method, out int channelId, out ArraySegment<byte> message)
    {
        message = packet;
        channelId = channel * 2;
        if (method == DeliveryMethod.ReliableOrdered)
            return ReceiveReliable(packet, channel, out message);

        if (method != DeliveryMethod.Unreliable || packet.Count < 2)
            return false;

        channelId = packet[0] & ~PieceFlag;
        message = packet[1..];
        if (!NetworkChannels.IsValid(channelId) || NetworkChannels.IsReliable(channelId))
            return false;

        return (packet[0] & PieceFlag) == 0 || (_pieces ??= new SplitMessageReceiver()).Receive(message, out message);
    }

    private bool ReceiveReliable(ArraySegment<byte> packet, byte channel, out ArraySegment<byte> message)
    {
        message = default;
        if (channel == UdpSettings.FarewellChannel)
        {
            if (packet.Count == UdpSettings.ReliableChannels * sizeof(int))
                _announced = MemoryMarshal.Cast<byte, int>(packet).ToArray();

            return false;
        }

        if (!_long[channel].Receive(packet, out message))
            return false;

        _received[channel]++;
        return message.Count > 0;
    }

    private void SendUnreliable(int channelId, ReadOnlySpan<byte> data)
    {
        var room = peer.GetMaxSinglePacketSize(DeliveryMethod.Unreliable) - 1;
        if (data.Length <= room)
        {
            _packet[0] = (byte)channelId;
            data.CopyTo(_packet.AsSpan(1));
            peer.Send(_packet.AsSpan(0, data.Length + 1), 0, DeliveryMethod.Unreliable);
            return;
        }

        room -= SplitMessage.HeaderSize;
        var number = _splitCount++;
        var count = (data.Length + room - 1) / room;
        _packet[0] = (byte)(channelId | PieceFlag);
        for (var index = 0; index < count; index++)
        {
            var offset = index * room;
            var piece = data[offset..Math.Min(offset + room, data.Length)];
            SplitMessage.WriteHeader(_packet.AsSpan(1), number, index, count, offset);
            piece.CopyTo(_packet.AsSpan(1 + SplitMessage.HeaderSize));
            peer.Send(_packet.AsSpan(0, 1 + SplitMessage.HeaderSize + piece.Length), 0, DeliveryMethod.Unreliable);
        }
    }
}
