using Engine.Network;

namespace Game.Match.Flow;

/// <summary>What a player who comes back after dying missed.</summary>
[Wire]
public readonly partial record struct ReconnectAsSpectatorStruct(
    MatchEndedStruct MatchEnded,
    SomeoneDiesDetailedStruct PlayerDiedDetail);
