using System.Numerics;
using System.Text;

namespace Engine.Network;

public sealed partial class NetworkReader
{
    private static readonly UTF8Encoding StrictText = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    /// <summary>The next bytes without a copy; valid as long as the message itself.</summary>
    public ArraySegment<byte> ReadSegment(int count)
    {
        var start = _position;
        Take(count);
        return new ArraySegment<byte>(_buffer, start, count);
    }

    /// <summary>Reads an array with its size and copies it; null if null was written.</summary>
    public byte[]? ReadBytesWithSize(int limit = int.MaxValue) =>
        TryReadSize(limit, out var size) ? Take(size).ToArray() : null;

    /// <summary>Reads an array with its size without a copy; empty if null was written.</summary>
    public ArraySegment<byte> ReadSegmentWithSize(int limit = int.MaxValue) =>
        TryReadSize(limit, out var size) ? ReadSegment(size) : [];

    private bool TryReadSize(int limit, out int size)
    {
        var header = ReadPackedUInt32();
        size = (int)(header - 1);
        if (header == 0)
            return false;

        return header - 1 <= (uint)Math.Min(limit, Remaining)
            ? true
            : throw new WireException($"{header - 1} bytes are announced, {Remaining} are left and {limit} allowed.");
    }

    /// <summary>Reads a text; null if null was written.</summary>
    public string? ReadText(int limit = WireLimits.TextBytes)
    {
        var header = ReadUInt16();
        if (header == 0)
            return null;

        var count = header - 1;
        if (count > Math.Min(limit, WireLimits.TextBytes))
            throw new WireException($"A text of {count} bytes is too long.");

        try
        {
            return StrictText.GetString(Take(count));
        }
        catch (DecoderFallbackException exception)
        {
            throw new WireException("A text is not valid UTF-8.", exception);
        }
    }

    public Vector2 ReadVector2() => new(ReadFloat(), ReadFloat());

    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());

    public Quaternion ReadQuaternion() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    /// <summary>Reads the number of elements that follow; -1 for null.</summary>
    /// <param name="smallestElement">The minimum size of an element in bytes; 0 if elements are not sent.</param>
    /// <param name="limit">The maximum number of elements.</param>
    public int ReadCount(int smallestElement = 1, int limit = WireLimits.Elements)
    {
        var count = ReadPackedInt32();
        if (count < 0)
            return -1;

        return count <= limit && (long)count * smallestElement <= Remaining
            ? count
            : throw new WireException($"{count} elements are announced, {Remaining} bytes are left and {limit} elements allowed.");
    }

    /// <summary>Reads a count and then each element; pass a static function, so that only the array is allocated.</summary>
    public T[]? ReadArray<T>(Func<NetworkReader, T> readElement, int smallestElement = 1, int limit = WireLimits.Elements)
    {
        var count = ReadCount(smallestElement, limit);
        if (count < 0)
            return null;

        var values = count == 0 ? [] : new T[count];
        for (var index = 0; index < count; index++)
            values[index] = readElement(this);

        return values;
    }
}
