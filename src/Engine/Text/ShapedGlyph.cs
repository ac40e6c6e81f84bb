using System.Numerics;

namespace Engine.Ui;

/// <summary>One glyph of a shaped text, for letters of size 1; the cluster is the character that it begins at.</summary>
public readonly record struct ShapedGlyph(int Glyph, int Cluster, float Advance, Vector2 Offset);
