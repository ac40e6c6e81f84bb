using Engine.Network;

namespace Game.Match.Status;

/// <summary>The numbers that statuses change, in the order of their configuration.</summary>
[Wire]
public readonly partial record struct StatusValuesSyncData(float[]? StatusValues);
