using System.Numerics;

namespace Engine.Ui;

/// <summary>One glyph of a shaped text, for letters of size 1; the cluster is the character that it begins at.</summary>
public readonly record struct ShapedGlyph(int Glyph, int Cluster, float Advance, Vector2 Offset);

/// <summary>A glyph at its place; the position is its origin on the baseline, from the upper left corner of the text.</summary>
/// <param name="IsIdeographic">Has so many strokes that thicker ones would run into each other.</param>
/// <param name="IsBackward">The next character stands to its left.</param>
public readonly record struct PlacedGlyph(int Glyph, int Cluster, Vector2 Position, float Advance, float Size, bool IsBold, bool IsIdeographic, bool IsBackward, Color32? Color);

/// <summary>Neighbouring characters of one look; the scale is relative to the text's own size.</summary>
internal readonly record struct TextRun(int Start, float Scale, bool IsBold, Color32? Color);

/// <summary>One line of an arranged text: its glyphs, its width, and its upper and lower edge measured downwards.</summary>
public readonly record struct TextLine(int FirstGlyph, int GlyphCount, float Width, float Top, float Bottom);
