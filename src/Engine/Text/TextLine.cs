namespace Engine.Ui;

/// <summary>One line of an arranged text: its glyphs, its width, and its upper and lower edge measured downwards.</summary>
public readonly record struct TextLine(int FirstGlyph, int GlyphCount, float Width, float Top, float Bottom);
