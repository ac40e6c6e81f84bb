using Engine.Network;

namespace Game.Match.Flow;

/// <summary>The death and the result that a player missed while disconnected.</summary>
[Wire]
public readonly partial record struct ReconnectAsSpectatorStruct(
    MatchEndedStruct MatchEnded,
    SomeoneDiesDetailedStruct PlayerDiedDetail);
