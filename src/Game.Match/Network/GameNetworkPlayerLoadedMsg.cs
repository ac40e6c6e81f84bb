using Engine.Network;

namespace Game.Match.Network;

/// <summary>A client has loaded the arena.</summary>
[Wire]
public readonly partial record struct GameNetworkPlayerLoadedMsg(string? PlayerToken, string? Id);
