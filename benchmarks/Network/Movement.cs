using Engine.Network;

namespace Benchmarks.Network;

/// <summary>The position of a player at a tick, in steps of an arena of 400 units.</summary>
[Wire]
public readonly partial record struct Movement(ushort X, ushort Z, int Tick);
