namespace Game.Match.Arena;

/// <summary>Look of a kind of ground.</summary>
/// <param name="Color">Colour in full light. The colours of patches and edges are derived from it.</param>
/// <param name="Style">Pattern of the layer, as numbered by the "Ground" shader.</param>
public readonly record struct GroundPaint(Color Color, int Style = 0);
