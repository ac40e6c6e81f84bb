using System.Numerics;

namespace Engine.Ui;

/// <summary>The rectangle of a glyph in the atlas, in pixels, and its rectangle around the origin on the baseline, for font size 1.</summary>
public readonly record struct GlyphImage(Rect Pixels, Rect Place)
{
    /// <summary>The rectangle of the glyph itself, without the distance field around it.</summary>
    public Rect Outline => new(Place.Min + new Vector2(GlyphField.Margin / GlyphField.LetterSize), Place.Size - new Vector2(GlyphField.Margin * 2 / GlyphField.LetterSize));
}

/// <summary>The dimensions of the atlas's distance fields, which the font renderer, the text layout and the shader share.</summary>
public static class GlyphField
{
    /// <summary>The font size at which glyphs are drawn into the atlas, in pixels.</summary>
    public const float LetterSize = 60;

    /// <summary>The distance from an outline that the field covers, in atlas pixels.</summary>
    public const float Reach = 12;

    /// <summary>The space between a glyph and the edges of its picture, in atlas pixels.</summary>
    public const int Margin = (int)Reach + 1;
}
