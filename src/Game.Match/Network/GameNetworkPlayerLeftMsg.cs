using Engine.Network;

namespace Game.Match.Network;

/// <summary>A player has had enough of the match and does not come back to it.</summary>
[Wire]
public readonly partial record struct GameNetworkPlayerLeftMsg;
