using System.Text;

namespace Engine.Ui;

/// <summary>Loads vector pictures as sprites.</summary>
[ContentLoader(".svg")]
internal sealed partial class SpriteLoader : IFileLoader
{
    [Dependency] private partial IVectorArt? VectorArt { get; }

    /// <summary>Pixels of a picture's longer side: enough for the largest icons on a dense screen.</summary>
    private const int Detail = 224;

    public EngineObject Load(byte[] content, ContentReader reader) =>
        new Sprite(new Rect(0, 0, Detail, Detail), 2, new PictureSource(() => content, () => VectorArt?.Draw(Encoding.UTF8.GetString(content), Detail)));
}
