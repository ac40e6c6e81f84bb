using Engine.Network;

namespace Game.Match.Network;

/// <summary>A player leaves the match for good.</summary>
[Wire]
public readonly partial record struct GameNetworkPlayerLeftMsg;
