using System.Buffers.Binary;
using System.Runtime.CompilerServices;

namespace Engine.Network;

/// <summary>Writes values one after the other into a buffer, which it keeps and enlarges if necessary.</summary>
/// <remarks>A writer from a <see cref="NetworkWriterPool"/> returns there when it is disposed of.</remarks>
public sealed partial class NetworkWriter : IDisposable
{
    private const int InitialCapacity = 256;

    private readonly NetworkWriterPool? _pool;
    private byte[] _buffer = new byte[InitialCapacity];
    private int _length;

    public NetworkWriter()
    {
    }

    internal NetworkWriter(NetworkWriterPool pool) => _pool = pool;

    public int Length => _length;

    internal int Capacity => _buffer.Length;

    internal bool IsRented { get; set; }

    /// <summary>The written bytes; valid until the next write, clear or dispose.</summary>
    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, _length);

    /// <inheritdoc cref="Written"/>
    public ArraySegment<byte> WrittenSegment => new(_buffer, 0, _length);

    public void Clear() => _length = 0;

    public byte[] ToArray() => Written.ToArray();

    public void Dispose() => _pool?.Return(this);

    /// <summary>Appends space for a number of bytes, which the caller must fill before the next write.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Span<byte> Append(int count)
    {
        var start = _length;
        var end = checked(start + count);
        if (end > _buffer.Length)
            Grow(end);

        _length = end;
        return _buffer.AsSpan(start, count);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Grow(int needed) => Array.Resize(ref _buffer, Math.Max(needed, _buffer.Length * 2));

    public void WriteByte(byte value) => Append(1)[0] = value;

    public void WriteSByte(sbyte value) => WriteByte((byte)value);

    public void WriteBool(bool value) => WriteByte(value ? (byte)1 : (byte)0);

    public void WriteInt16(short value) => BinaryPrimitives.WriteInt16LittleEndian(Append(sizeof(short)), value);

    public void WriteUInt16(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Append(sizeof(ushort)), value);

    public void WriteInt32(int value) => BinaryPrimitives.WriteInt32LittleEndian(Append(sizeof(int)), value);

    public void WriteUInt32(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Append(sizeof(uint)), value);

    public void WriteInt64(long value) => BinaryPrimitives.WriteInt64LittleEndian(Append(sizeof(long)), value);

    public void WriteUInt64(ulong value) => BinaryPrimitives.WriteUInt64LittleEndian(Append(sizeof(ulong)), value);

    public void WriteFloat(float value) => BinaryPrimitives.WriteSingleLittleEndian(Append(sizeof(float)), value);

    public void WriteDouble(double value) => BinaryPrimitives.WriteDoubleLittleEndian(Append(sizeof(double)), value);
}
