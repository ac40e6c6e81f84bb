using Game.Account.Routes;
using Protos;

namespace Game.Account.Matches;

/// <summary>Finds players a match.</summary>
[Routes("metagame.matchmakingHandler")]
public interface IMatchmaking
{
    /// <summary>Brings the match that a player has asked for, or says why there is none.</summary>
    static readonly Push<FindMatchAnswer> Found = new("metagame.matchmakingHandler.findMatch");

    /// <summary>Brings the match of a party.</summary>
    static readonly Push<FindMatchAnswer> FoundForTeam = new("metagame.matchmakingHandler.findTeamMatch");

    /// <summary>Only takes note; the match comes as <see cref="Found"/>.</summary>
    [RefusesByCode, TellsWhenCancelled, ChangesNothing] Task<DefaultAnswer> FindMatch(FindMatchArgs args);
}
