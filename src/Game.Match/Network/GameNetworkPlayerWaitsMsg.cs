using Engine.Network;

namespace Game.Match.Network;

/// <summary>The match has no place for a player, who waits for the server's next one.</summary>
[Wire]
public readonly partial record struct GameNetworkPlayerWaitsMsg;
