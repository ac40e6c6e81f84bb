using System.Numerics;

namespace Engine.Ui;

/// <summary>One glyph of a shaped text, for font size 1; the cluster is the index of its first character.</summary>
public readonly record struct ShapedGlyph(int Glyph, int Cluster, float Advance, Vector2 Offset);

/// <summary>A glyph with its position: its origin on the baseline, from the upper left corner of the text.</summary>
/// <param name="IsStruck">Whether a line goes through it, as through an old price.</param>
/// <param name="IsIdeographic">Whether it is a Chinese character, whose many strokes would merge if they were drawn bold.</param>
/// <param name="IsBackward">Whether the next character stands to its left.</param>
public readonly record struct PlacedGlyph(int Glyph, int Cluster, Vector2 Position, float Advance, float Size, bool IsBold, bool IsStruck, bool IsIdeographic, bool IsBackward, Color32? Color);

/// <summary>Neighbouring characters with the same style; the scale is relative to the text's font size.</summary>
internal readonly record struct TextRun(int Start, float Scale, bool IsBold, bool IsStruck, Color32? Color);

/// <summary>One line of an arranged text: its glyphs, its width, and its upper and lower edge, measured downwards.</summary>
public readonly record struct TextLine(int FirstGlyph, int GlyphCount, float Width, float Top, float Bottom);
