namespace Engine.Ui;

/// <summary>A font file, as whoever draws letters needs it.</summary>
public sealed class FontData(byte[] content) : DataAsset
{
    public byte[] Content => content;
}

/// <summary>Loads font files.</summary>
[ContentLoader(".woff", ".ttf", ".otf", ".ttc")]
internal sealed class FontLoader : IFileLoader
{
    public EngineObject Load(byte[] content, ContentReader reader) => new FontData(content);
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
