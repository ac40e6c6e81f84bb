using Engine.Network;

namespace Game.Match.Network;

/// <summary>An error in words.</summary>
[Wire]
public readonly partial record struct GameNetworkErrorMsg(string? Error);
