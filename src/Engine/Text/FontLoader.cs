/*
 * Wraps a font file's bytes in a FontData, whatever they contain.
 */
namespace Engine.Ui;

/// <summary>Loads font files.</summary>
[ContentLoader(".woff", ".ttf", ".otf", ".ttc")]
internal sealed class FontLoader : IFileLoader
{
    public EngineObject Load(byte[] content, ContentReader reader) => new FontData(content);
}
