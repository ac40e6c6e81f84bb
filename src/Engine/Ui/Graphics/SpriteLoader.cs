using System.Text;

namespace Engine.Ui;

/// <summary>Loads vector pictures as sprites.</summary>
[ContentLoader(".svg")]
internal sealed partial class SpriteLoader : IFileLoader, IContentCheck
{
    [Dependency] private partial IVectorArt? VectorArt { get; }

    /// <summary>Pixels along a picture's longer side: enough for the largest icons on a high-resolution screen.</summary>
    private const int LongerSide = 224;

    public EngineObject Load(byte[] content, ContentReader reader) =>
        new Sprite(new Rect(0, 0, LongerSide, LongerSide), 2, new PictureSource(
            reader.File.Replace('/', '.'), () => content, () => VectorArt,
            () => VectorArt!.Draw(Encoding.UTF8.GetString(content), LongerSide), () => VectorArt!.DrawAhead(Encoding.UTF8.GetString(content), LongerSide)));

    /// <summary>Finds broken pictures when content is checked, because they are otherwise only read when a player sees them.</summary>
    public IEnumerable<ContentProblem> Check(Bundle bundle)
    {
        foreach (var path in bundle.Files.Where(static path => path.EndsWith(".svg", StringComparison.Ordinal)))
        {
            var problems = new List<ContentProblem>();
            if (ContentParser.Parse(path, new MemoryStream(bundle.Parse(path).Content), problems) is { } root && root.Name.Split(':')[^1] != "svg")
                problems.Add(new ContentProblem(path, root.Line, $"<{root.Name}> is no picture."));

            foreach (var problem in problems)
                yield return problem;
        }
    }
}
