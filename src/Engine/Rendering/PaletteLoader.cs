using System.Numerics;

namespace Engine.Rendering;

/// <summary>Loads a palette: a texture of up to four plain colours, to which the parts of a model refer by number.</summary>
/// <remarks>
/// With palettes, one mesh can be drawn in several colours: &lt;Palette colors="#fff #ffb52e #ff7a1f"/&gt;. Parts without a number use the
/// first colour.
/// </remarks>
[ContentLoader("Palette")]
internal sealed class PaletteLoader : IElementLoader
{
    private const int Colors = 4;

    public static Vector2 PlaceOf(int color) => new((color + 0.5f) / Colors, 0.5f);

    public EngineObject? Load(ContentElement element, ContentReader reader)
    {
        var palette = new Texture2D(Colors, 1) { Filter = TextureFilter.Point, Name = reader.AssetName };
        var words = (element.Take("colors") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length is 0 or > Colors)
            throw new ContentException(element.Line, $"A palette has one to {Colors} colors.");

        for (var i = 0; i < Colors; i++)
        {
            var word = words[Math.Min(i, words.Length - 1)];
            if (!Color.TryParse(word, out var color))
                throw new ContentException(element.Line, $"\"{word}\" is no colour.");

            palette.SetPixel(i, 0, color);
        }

        return palette;
    }
}
