using System.Buffers.Binary;

namespace Engine.Network;

/// <summary>Joins the pieces of the latest few unreliable messages; older incomplete ones are discarded.</summary>
internal sealed class SplitMessageReceiver
{
    private readonly SplitMessage?[] _latest = new SplitMessage?[4];

    /// <summary>Adds a piece with its header; true if it completes a message.</summary>
    public bool Receive(ReadOnlySpan<byte> piece, out ArraySegment<byte> message)
    {
        message = default;
        if (piece.Length <= SplitMessage.HeaderSize)
            return false;

        var number = BinaryPrimitives.ReadUInt16LittleEndian(piece);
        int index = piece[2];
        int count = piece[3];
        var offset = BinaryPrimitives.ReadUInt16LittleEndian(piece[4..]);
        return index < count
            && count <= SplitMessage.MostPieces
            && Find(number, count) is { } split
            && split.Add(index, offset, piece[SplitMessage.HeaderSize..], out message);
    }

    private SplitMessage? Find(ushort number, int count)
    {
        ref var slot = ref _latest[number % _latest.Length];
        if (slot is not null && slot.Number == number)
            return slot;

        if (slot is not null && (short)(number - slot.Number) < 0)
            return null;

        slot ??= new SplitMessage();
        slot.Begin(number, count);
        return slot;
    }
}
