using System.Numerics;

namespace Engine.Ui;

/// <summary>A glyph at its place; the position is its origin on the baseline, from the upper left corner of the text.</summary>
public readonly record struct PlacedGlyph(int Glyph, int Cluster, Vector2 Position, float Advance, float Size, bool IsBold, Color32? Color);
