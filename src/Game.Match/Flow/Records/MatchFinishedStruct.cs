using Engine.Network;

namespace Game.Match.Flow;

/// <summary>How the match ended for everyone.</summary>
[Wire]
public readonly partial record struct MatchFinishedStruct(
    MatchFinishedPlayerStruct[]? Winners,
    MatchFinishedPlayerStruct[]? Losers,
    uint MvpNetId,
    bool IsDraw)
{
    /// <summary>A guard outlived everyone.</summary>
    public bool GuardWon => Winners is [{ IsGuard: true }, ..];

    /// <summary>Only a team has a most valuable player.</summary>
    public bool HasMvp => !GuardWon && Winners is { Length: > 1 };
}
