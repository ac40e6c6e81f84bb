using Game.Match.Arena;
using Game.Match.Players;

namespace Game.Match.Flow;

/// <summary>The holders through which the parts of one match find each other.</summary>
public readonly record struct HolderCollection(
    MatchRefereeHolder MatchRefereeHolder, RedZoneHolder RedZoneHolder, MainPlayerHolder MainPlayerHolder);
