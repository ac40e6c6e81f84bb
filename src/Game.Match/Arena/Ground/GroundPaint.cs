namespace Game.Match.Arena;

/// <summary>How one kind of ground looks.</summary>
/// <param name="Color">Its lit colour; patches and edges get theirs from it.</param>
/// <param name="Style">Which of the layer's patterns it has, as the "Ground" shader numbers them.</param>
public readonly record struct GroundPaint(Color Color, int Style = 0);
