using Engine.Network;

namespace Game.Match.Arena;

/// <summary>Position where an animal has eaten a bush.</summary>
[Wire]
public readonly partial record struct BitePosition(float X, float Y);
