using Game.Account.Routes;
using Protos;

namespace Game.Account.Matches;

/// <summary>Searches for matches.</summary>
[Routes("metagame.matchmakingHandler")]
public interface IMatchmaking
{
    /// <summary>The match for a player without a team, or the reason why there is none.</summary>
    static readonly Push<FindMatchAnswer> Found = new("metagame.matchmakingHandler.findMatch");

    /// <summary>The match for a team.</summary>
    static readonly Push<FindMatchAnswer> FoundForTeam = new("metagame.matchmakingHandler.findTeamMatch");

    /// <summary>Starts a search. The result arrives as <see cref="Found"/>.</summary>
    [RefusesByCode, TellsWhenCancelled, ChangesNothing] Task<DefaultAnswer> FindMatch(FindMatchArgs args);
}
