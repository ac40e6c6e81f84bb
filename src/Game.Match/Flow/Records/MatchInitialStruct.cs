using Engine.Network;

namespace Game.Match.Flow;

/// <summary>The state of the match that a player receives at the start.</summary>
[Wire]
public readonly partial record struct MatchInitialStruct(
    short TrophiesDelta,
    byte PlayersCount,
    byte GuardsCount,
    byte StarUnits,
    byte Kills);
