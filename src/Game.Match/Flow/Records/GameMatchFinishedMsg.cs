using Engine.Network;

namespace Game.Match.Flow;

/// <summary>The match is over; the results follow.</summary>
[Wire]
public readonly partial record struct GameMatchFinishedMsg;
