using Engine.Network;

namespace Game.Match.Core;

/// <summary>An error in words.</summary>
[Wire]
public readonly partial record struct GameNetworkErrorMsg(string? Error);
