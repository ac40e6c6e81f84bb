using Engine.Network;

namespace Game.Match.Status;

/// <summary>The status values of a player, in the order of their configuration.</summary>
[Wire]
public readonly partial record struct StatusValuesSyncData(float[]? StatusValues);
