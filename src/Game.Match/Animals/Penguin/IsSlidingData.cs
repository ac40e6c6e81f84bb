using Engine.Network;

namespace Game.Match.Animals;

/// <summary>Whether a character slides, and since when.</summary>
[Wire]
public readonly partial record struct IsSlidingData(int Tick, bool IsSliding);
