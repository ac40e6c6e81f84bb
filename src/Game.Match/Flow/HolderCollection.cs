using Game.Match.Arena;
using Game.Match.Players;

namespace Game.Match.Flow;

/// <summary>What the parts of one match find each other by.</summary>
public readonly record struct HolderCollection(
    MatchRefereeHolder MatchRefereeHolder, RedZoneHolder RedZoneHolder, MainPlayerHolder MainPlayerHolder);
