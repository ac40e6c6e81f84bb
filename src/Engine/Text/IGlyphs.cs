using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Turns text into measured glyphs and, where there is a screen, glyphs into pictures.</summary>
public interface IGlyphs
{
    /// <summary>The distance from the baseline to the top of a line, for font size 1.</summary>
    float Ascent { get; }

    /// <summary>The distance from the baseline to the bottom of a line, for font size 1.</summary>
    float Descent { get; }

    /// <summary>The texture with the distance fields of all glyphs drawn so far; null without a screen.</summary>
    Texture? Atlas { get; }

    /// <summary>
    /// Increases when texts must be laid out again: after the atlas was emptied, and after a font was found for missing characters.
    /// </summary>
    int AtlasGeneration { get; }

    /// <summary>Whether there is a font for every character.</summary>
    bool CanWrite(ReadOnlySpan<char> text);

    /// <summary>
    /// Adds the glyphs of a run of text in the order of its characters, without reordering. Characters without a font give a negative glyph
    /// without width.
    /// </summary>
    void Shape(ReadOnlySpan<char> text, List<ShapedGlyph> glyphs);

    /// <summary>Finds a glyph's picture; false for an invisible glyph, such as a space.</summary>
    bool TryGetImage(int glyph, out GlyphImage image);
}
