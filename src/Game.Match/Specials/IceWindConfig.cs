using Engine.Network;

namespace Game.Match.Specials;

/// <summary>The size of an icy wind.</summary>
[Wire]
public readonly partial record struct IceWindConfig(float IceWindWidth, float IceWindLength, bool IsEmitting);
