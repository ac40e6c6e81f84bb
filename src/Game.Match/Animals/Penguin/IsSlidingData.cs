using Engine.Network;

namespace Game.Match.Animals;

/// <summary>Whether the penguin slides, and the tick in which that last changed.</summary>
[Wire]
public readonly partial record struct IsSlidingData(int Tick, bool IsSliding);
