using System.Text;

namespace Engine;

/// <summary>A text file of the content folder.</summary>
public sealed class TextAsset(byte[] bytes) : DataAsset
{
    public ReadOnlyMemory<byte> Bytes => bytes;

    public string Text { get; } = Decode(bytes);

    /// <remarks>Some editors on Windows save as UTF-16, and say so in the first two bytes.</remarks>
    private static string Decode(ReadOnlySpan<byte> bytes)
    {
        foreach (var encoding in (ReadOnlySpan<Encoding>)[Encoding.UTF8, Encoding.Unicode, Encoding.BigEndianUnicode])
        {
            if (bytes.StartsWith(encoding.Preamble))
                return encoding.GetString(bytes[encoding.Preamble.Length..]);
        }

        return Encoding.UTF8.GetString(bytes);
    }
}
