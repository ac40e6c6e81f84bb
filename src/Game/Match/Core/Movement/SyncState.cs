using Engine.Network;

namespace Game.Match.Core;

/// <summary>Where one character is, and how it came there in case the update before got lost.</summary>
[Wire]
public readonly partial record struct SyncState(uint PlayerNetId, PlayerState PlayerState, PastStep LastStep);
