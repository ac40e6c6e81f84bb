namespace Engine.Ui;

/// <summary>A font file, as whoever draws letters needs it.</summary>
public sealed class FontData(byte[] content) : DataAsset
{
    public byte[] Content => content;
}

/// <summary>Loads TrueType and OpenType fonts, which every system reads.</summary>
[ContentLoader(".ttf", ".otf", ".ttc")]
internal sealed class FontLoader : IFileLoader
{
    public EngineObject? Load(byte[] content, ContentReader reader)
    {
        if (content is [0, 1, 0, 0, ..] || content.AsSpan().StartsWith("OTTO"u8) || content.AsSpan().StartsWith("ttcf"u8))
            return new FontData(content);

        // Linux unpacks web fonts by itself, so nobody there would notice.
        reader.Report(1, "This is no TrueType or OpenType font. Windows reads no packed one, such as WOFF.");
        return null;
    }
}

/// <summary>How all letters of a text are written, whatever its tags say.</summary>
[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = Bold | Italic,
}
