/*
 * Wraps the bytes of a text file in a TextAsset without parsing them.
 */
namespace Engine;

/// <summary>Loads plain text.</summary>
[ContentLoader(".txt", ".json", ".csv", ".tsv")]
internal sealed class TextLoader : IFileLoader
{
    public EngineObject Load(byte[] content, ContentReader reader) => new TextAsset(content);
}
