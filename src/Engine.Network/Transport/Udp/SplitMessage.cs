using System.Buffers.Binary;

namespace Engine.Network;

/// <summary>One unreliable message that arrives in pieces; it is complete only if none is lost.</summary>
internal sealed class SplitMessage
{
    /// <summary>Bytes of the header before each piece: message number, piece index, piece count and offset.</summary>
    public const int HeaderSize = 6;

    public const int MostPieces = 64;

    private readonly byte[] _data = new byte[TransportLimits.UnreliableMessage];
    private ulong _missing;
    private int _length;

    public ushort Number { get; private set; }

    public static void WriteHeader(Span<byte> header, ushort number, int index, int count, int offset)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(header, number);
        header[2] = (byte)index;
        header[3] = (byte)count;
        BinaryPrimitives.WriteUInt16LittleEndian(header[4..], (ushort)offset);
    }

    public void Begin(ushort number, int count)
    {
        Number = number;
        _missing = ulong.MaxValue >> (MostPieces - count);
        _length = 0;
    }

    /// <summary>Adds a piece; true if the message is now complete.</summary>
    public bool Add(int index, int offset, ReadOnlySpan<byte> piece, out ArraySegment<byte> message)
    {
        var bit = 1UL << index;
        message = default;
        if ((_missing & bit) == 0 || offset + piece.Length > _data.Length)
            return false;

        piece.CopyTo(_data.AsSpan(offset));
        _length = Math.Max(_length, offset + piece.Length);
        _missing &= ~bit;
        message = new ArraySegment<byte>(_data, 0, _length);
        return _missing == 0;
    }
}
