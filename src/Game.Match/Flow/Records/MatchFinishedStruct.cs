using Engine.Network;

namespace Game.Match.Flow;

/// <summary>The result of a match for all players.</summary>
[Wire]
public readonly partial record struct MatchFinishedStruct(
    MatchFinishedPlayerStruct[]? Winners,
    MatchFinishedPlayerStruct[]? Losers,
    uint MvpNetId,
    bool IsDraw)
{
    /// <summary>Whether a guard survived all players.</summary>
    public bool GuardWon => Winners is [{ IsGuard: true }, ..];

    /// <summary>Whether the match has a most valuable player. Only teams have one.</summary>
    public bool HasMvp => !GuardWon && Winners is { Length: > 1 };
}
