using System.Buffers.Binary;

namespace Engine.Network;

/// <summary>One frame on a TCP connection: its kind, its size in three bytes, and its content.</summary>
internal readonly record struct TcpFrame(TcpFrameKind Kind, ArraySegment<byte> Content)
{
    public const int HeaderSize = 4;

    private const int LargestControl = 16;

    public bool IsMessage => Kind <= TcpFrameKind.LastChannel;

    public static void Write(StreamBuffer buffer, TcpFrameKind kind, ReadOnlySpan<byte> content)
    {
        var room = buffer.GetRoom(HeaderSize + content.Length);
        BinaryPrimitives.WriteUInt32LittleEndian(room, (uint)kind | ((uint)content.Length << 8));
        content.CopyTo(room[HeaderSize..]);
        buffer.Add(HeaderSize + content.Length);
    }

    /// <summary>Reads a frame once it has arrived completely; its content is valid until the buffer is written to.</summary>
    /// <param name="buffer">The received bytes.</param>
    /// <param name="isFromClient">Whether the sender is a client, whose messages must be smaller.</param>
    /// <param name="frame">The frame; empty until it is complete.</param>
    /// <exception cref="WireException">The data is no valid frame, so that nothing after it can be read either.</exception>
    public static bool TryRead(StreamBuffer buffer, bool isFromClient, out TcpFrame frame)
    {
        frame = default;
        var waiting = buffer.Waiting;
        if (waiting.Count < HeaderSize)
            return false;

        var header = BinaryPrimitives.ReadUInt32LittleEndian(waiting);
        var kind = (TcpFrameKind)(byte)header;
        var size = (int)(header >> 8);
        if (!IsPlausible(kind, size, isFromClient))
            throw new WireException($"A frame of kind {(byte)kind} and {size} bytes makes no sense.");

        if (waiting.Count < HeaderSize + size)
            return false;

        frame = new TcpFrame(kind, waiting.Slice(HeaderSize, size));
        buffer.Remove(HeaderSize + size);
        return true;
    }

    private static bool IsPlausible(TcpFrameKind kind, int size, bool isFromClient) => kind switch
    {
        <= TcpFrameKind.LastChannel => TransportLimits.Allow((int)kind, size, isFromClient),
        <= TcpFrameKind.Farewell => size <= LargestControl,
        _ => false,
    };
}
