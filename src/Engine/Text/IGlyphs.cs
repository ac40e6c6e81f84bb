using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Turns text into measured glyphs, and glyphs into pictures where there is a screen.</summary>
public interface IGlyphs
{
    /// <summary>From the baseline up to the top of a line, for letters of size 1.</summary>
    float Ascent { get; }

    /// <summary>From the baseline down to the bottom of a line, for letters of size 1.</summary>
    float Descent { get; }

    /// <summary>The distance fields of all letters drawn so far; none without a screen.</summary>
    Texture? Atlas { get; }

    /// <summary>Rises when the atlas was emptied, after which every text has to fetch its pictures again, and when a font was found for letters that were left out.</summary>
    int AtlasGeneration { get; }

    /// <summary>True if there is a font for every letter.</summary>
    bool CanWrite(ReadOnlySpan<char> text);

    /// <summary>Adds the glyphs of a run of text from left to right, in the order given, never reordered; letters without a font have a glyph below 0 and no width.</summary>
    void Shape(ReadOnlySpan<char> text, List<ShapedGlyph> glyphs);

    /// <summary>Finds a glyph's picture; false for a glyph without ink.</summary>
    bool TryGetImage(int glyph, out GlyphImage image);
}
