using Engine.Network;

namespace Game.Match.Arena;

/// <summary>Where a bite was taken out of the ground.</summary>
[Wire]
public readonly partial record struct BitePosition(float X, float Y);
