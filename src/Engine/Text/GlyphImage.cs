namespace Engine.Ui;

/// <summary>Where a glyph stands in the atlas, in pixels, and around its origin on the baseline, for letters of size 1.</summary>
public readonly record struct GlyphImage(Rect Pixels, Rect Place);

/// <summary>The measures of the atlas's distance fields, shared by who makes them, who places them and the shader.</summary>
public static class GlyphField
{
    /// <summary>Atlas pixels for the size of a letter.</summary>
    public const float LetterSize = 60;

    /// <summary>How far from an outline the field tells distances, in atlas pixels.</summary>
    public const float Reach = 12;
}
