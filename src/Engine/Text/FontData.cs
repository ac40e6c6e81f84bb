namespace Engine.Ui;

/// <summary>The content of a font file.</summary>
public sealed class FontData(byte[] content) : DataAsset
{
    public byte[] Content => content;
}

/// <summary>Loads TrueType and OpenType fonts, which every operating system supports.</summary>
[ContentLoader(".ttf", ".otf", ".ttc")]
internal sealed class FontLoader : IFileLoader
{
    public EngineObject? Load(byte[] content, ContentReader reader)
    {
        if (content is [0, 1, 0, 0, ..] || content.AsSpan().StartsWith("OTTO"u8) || content.AsSpan().StartsWith("ttcf"u8))
            return new FontData(content);

        // Linux also reads compressed web fonts, so a test there would not notice that Windows cannot.
        reader.Report(1, "This is no TrueType or OpenType font. Windows reads no packed one, such as WOFF.");
        return null;
    }
}

/// <summary>The style of a whole text, independent of its tags.</summary>
[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = Bold | Italic,
}
