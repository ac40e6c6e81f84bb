namespace Engine.Ui;

/// <summary>Where a glyph stands in the atlas, in pixels, and around its origin on the baseline, for letters of size 1.</summary>
public readonly record struct GlyphImage(Rect Pixels, Rect Place);
