using Engine.Network;

namespace Game.Match.Flow;

/// <summary>What a player learns of the match at the start.</summary>
[Wire]
public readonly partial record struct MatchInitialStruct(
    short TrophiesDelta,
    byte PlayersCount,
    byte GuardsCount,
    byte StarUnits,
    byte Kills);
