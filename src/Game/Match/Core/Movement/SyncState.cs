using Engine.Network;

namespace Game.Match.Core;

/// <summary>Where one character is.</summary>
[Wire]
public readonly partial record struct SyncState(uint PlayerNetId, PlayerState PlayerState);
