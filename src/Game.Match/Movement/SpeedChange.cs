using Engine.Network;

namespace Game.Match.Movement;

/// <summary>The speed of a character from a tick on, in thousandths of a world unit per second.</summary>
[Wire]
public readonly partial record struct SpeedChange(short Speed, int Tick);
