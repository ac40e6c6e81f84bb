using Engine.Network;

namespace Game.Match.Network;

/// <summary>The match has no place for the player, who has to wait for the server's next one.</summary>
[Wire]
public readonly partial record struct GameNetworkPlayerWaitsMsg;
