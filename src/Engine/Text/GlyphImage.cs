using System.Numerics;

namespace Engine.Ui;

/// <summary>Where a glyph stands in the atlas, in pixels, and around its origin on the baseline, for letters of size 1.</summary>
public readonly record struct GlyphImage(Rect Pixels, Rect Place)
{
    /// <summary>Where the letter itself is, without the field around it.</summary>
    public Rect Outline => new(Place.Min + new Vector2(GlyphField.Margin / GlyphField.LetterSize), Place.Size - new Vector2(GlyphField.Margin * 2 / GlyphField.LetterSize));
}

/// <summary>The measures of the atlas's distance fields, shared by who makes them, who places them and the shader.</summary>
public static class GlyphField
{
    /// <summary>Atlas pixels for the size of a letter.</summary>
    public const float LetterSize = 60;

    /// <summary>How far from an outline the field tells distances, in atlas pixels.</summary>
    public const float Reach = 12;

    /// <summary>Atlas pixels between a letter and the edges of its picture.</summary>
    public const int Margin = (int)Reach + 1;
}
