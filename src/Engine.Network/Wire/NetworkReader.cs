using System.Buffers.Binary;
using System.Runtime.CompilerServices;

namespace Engine.Network;

/// <summary>Reads values in the order in which a <see cref="NetworkWriter"/> has written them.</summary>
/// <remarks>
/// Invalid data throws a <see cref="WireException"/>. One reader can be used for any number of messages through <see cref="Reset"/>.
/// </remarks>
public sealed partial class NetworkReader
{
    private byte[] _buffer = [];
    private int _start;
    private int _position;
    private int _end;

    public NetworkReader()
    {
    }

    public NetworkReader(ArraySegment<byte> data) => Reset(data);

    /// <summary>Whether infinity and NaN are refused in all floats; for messages of untrusted peers.</summary>
    public bool FiniteOnly { get; set; }

    public int Position => _position - _start;

    public int Length => _end - _start;

    public int Remaining => _end - _position;

    /// <summary>Starts to read other data, which must not change while it is being read.</summary>
    public void Reset(ArraySegment<byte> data)
    {
        _buffer = data.Array ?? [];
        _start = _position = data.Offset;
        _end = data.Offset + data.Count;
    }

    /// <summary>Goes back to an earlier position.</summary>
    public void Rewind(int position)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)position, (uint)Position, nameof(position));
        _position = _start + position;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ReadOnlySpan<byte> Take(int count)
    {
        var start = _position;
        if ((uint)count > (uint)(_end - start))
            throw EndOfData(count);

        _position = start + count;
        return _buffer.AsSpan(start, count);
    }

    private WireException EndOfData(int count) =>
        new($"The message ends early: {count} bytes wanted at {Position} of {Length}.");

    public byte ReadByte() => Take(1)[0];

    public sbyte ReadSByte() => (sbyte)ReadByte();

    public bool ReadBool() => ReadByte() != 0;

    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(sizeof(short)));

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(sizeof(ushort)));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));

    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(sizeof(uint)));

    public long ReadInt64() => BinaryPrimitives.ReadInt64LittleEndian(Take(sizeof(long)));

    public ulong ReadUInt64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(sizeof(ulong)));

    public float ReadFloat()
    {
        var value = BinaryPrimitives.ReadSingleLittleEndian(Take(sizeof(float)));
        return !FiniteOnly || float.IsFinite(value) ? value : throw NotFinite();
    }

    public double ReadDouble()
    {
        var value = BinaryPrimitives.ReadDoubleLittleEndian(Take(sizeof(double)));
        return !FiniteOnly || double.IsFinite(value) ? value : throw NotFinite();
    }

    private WireException NotFinite() => new($"The number before {Position} of {Length} is not finite.");
}
