using System.Numerics;
using System.Text;

namespace Engine.Network;

public sealed partial class NetworkWriter
{
    /// <summary>Writes the bytes without their count, which the reader must know.</summary>
    public void WriteBytes(ReadOnlySpan<byte> value) => value.CopyTo(Append(value.Length));

    /// <summary>Writes the bytes with their count; null is distinguished from an empty array.</summary>
    public void WriteBytesWithSize(byte[]? value)
    {
        if (value is null)
            WritePackedUInt32(0);
        else
            WriteBytesWithSize(value.AsSpan());
    }

    /// <inheritdoc cref="WriteBytesWithSize(byte[])"/>
    public void WriteBytesWithSize(ReadOnlySpan<byte> value) => value.CopyTo(AppendWithSize(value.Length));

    /// <summary>Writes a count and returns the space for that many bytes, which the caller fills.</summary>
    public Span<byte> AppendWithSize(int count)
    {
        WritePackedUInt32((uint)count + 1);
        return Append(count);
    }

    /// <summary>Writes a text; null is distinguished from an empty text.</summary>
    /// <exception cref="ArgumentException">The text is longer than <see cref="WireLimits.TextBytes"/>.</exception>
    public void WriteText(string? value)
    {
        if (value is null)
        {
            WriteUInt16(0);
            return;
        }

        var count = Encoding.UTF8.GetByteCount(value);
        if (count > WireLimits.TextBytes)
            throw new ArgumentException($"A text of {count} bytes is too long to be sent.", nameof(value));

        WriteUInt16((ushort)(count + 1));
        Encoding.UTF8.GetBytes(value, Append(count));
    }

    public void WriteVector2(Vector2 value)
    {
        WriteFloat(value.X);
        WriteFloat(value.Y);
    }

    public void WriteVector3(Vector3 value)
    {
        WriteFloat(value.X);
        WriteFloat(value.Y);
        WriteFloat(value.Z);
    }

    public void WriteQuaternion(Quaternion value)
    {
        WriteFloat(value.X);
        WriteFloat(value.Y);
        WriteFloat(value.Z);
        WriteFloat(value.W);
    }

    /// <summary>Writes the number of elements that follow; -1 for null.</summary>
    public void WriteCount(int count) => WritePackedInt32(count);

    /// <summary>Writes a count and then each element; pass a static function, so that nothing is allocated.</summary>
    public void WriteArray<T>(T[]? values, Action<NetworkWriter, T> writeElement)
    {
        if (values is null)
        {
            WriteCount(-1);
            return;
        }

        WriteCount(values.Length);
        foreach (var value in values)
            writeElement(this, value);
    }
}
