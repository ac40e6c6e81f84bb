using System.Text;

namespace Engine.Ui;

/// <summary>Loads vector pictures as sprites.</summary>
[ContentLoader(".svg")]
internal sealed class SpriteLoader : IFileLoader
{
    /// <summary>Pixels of a picture's longer side: enough for the largest icons on a dense screen.</summary>
    private const int Detail = 224;

    public EngineObject Load(byte[] content, ContentReader reader) =>
        Runtime.Current.Find<IVectorArt>() is { } art
            ? art.Draw(Encoding.UTF8.GetString(content), Detail)
            : new Sprite(null, new Rect(0, 0, Detail, Detail), 2);
}
