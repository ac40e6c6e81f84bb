using System.Text;

namespace Engine;

/// <summary>A text file of the content folder.</summary>
public sealed class TextAsset(byte[] bytes) : DataAsset
{
    public ReadOnlyMemory<byte> Bytes => bytes;

    public string Text { get; } = Encoding.UTF8.GetString(bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? bytes.AsSpan(3) : bytes);
}
