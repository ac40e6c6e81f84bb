using Engine.Network;

namespace Game.Match.Flow;

/// <summary>When the match started or will start.</summary>
[Wire]
public readonly partial record struct MatchStartTimeStruct(
    int StartMatchTick,
    double StartTime,
    string? RoomRegion,
    int EstimatedStartMatchTick);
