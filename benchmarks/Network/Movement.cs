using Engine.Network;

namespace Benchmarks.Network;

/// <summary>Where a player was at which tick, in steps of an arena of 400 units.</summary>
[Wire]
public readonly partial record struct Movement(ushort X, ushort Z, int Tick);
