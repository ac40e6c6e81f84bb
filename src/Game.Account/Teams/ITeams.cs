using Game.Account.Routes;
using Protos;

namespace Game.Account.Teams;

/// <summary>Manages teams of players who enter matches together. A team's id is the code by which others can join it.</summary>
[Routes("metagame.teamHandler")]
public interface ITeams
{
    /// <summary>The state of the player's team, or of a team that invites the player.</summary>
    static readonly Push<Team> Updated = new("metagame.teamHandler.updateTeam");

    /// <summary>A member has selected another character.</summary>
    static readonly Push<ChangeCharPush> CharacterChanged = new("metagame.teamHandler.changeChar");

    /// <summary>Another player asks to join the player's team.</summary>
    static readonly Push<AskToJoinTeam> Asked = new("metagame.teamHandler.askToJoin");

    /// <summary>The player with this id no longer asks to join, for instance because another team was faster.</summary>
    static readonly Push<DefaultArgs> AskedNoMore = new("metagame.teamHandler.askToJoinEnded");

    /// <summary>Leaves the present team and creates a new one.</summary>
    [RefusesByCode] Task<TeamStatusResponse> Create(CreateTeamArgs args);

    Task<DefaultAnswer> Leave(DefaultArgs args);

    /// <summary>Marks the player as ready. The search for a match starts when all members are.</summary>
    Task<DefaultAnswer> SetStatusReady(SetStatusReadyArgs args);

    Task<DefaultAnswer> SetStatusNotReady(DefaultArgs args);

    [RefusesByCode] Task<DefaultAnswer> SetGameMode(SetGameModeArgs args);

    [RefusesByCode] Task<DefaultAnswer> InviteFriend(InviteFriendToTeamArgs args);

    /// <summary>Leaves the player's own team and joins the one that has invited the player.</summary>
    /// <param name="teamId">The expected team. Refused if another team has invited the player since. Empty for any team.</param>
    [RefusesByCode] Task<TeamStatusResponse> AcceptInvite(DefaultArgs teamId);

    /// <param name="teamId">The team to reject. A later invitation from another team stays open. Empty for any team.</param>
    [RefusesByCode] Task<DefaultAnswer> RejectInvite(DefaultArgs teamId);

    /// <summary>Withdraws an invitation, or declines a player's request to join.</summary>
    [RefusesByCode] Task<TeamStatusResponse> CancelInvite(CancelFriendInvite args);

    [RefusesByCode] Task<DefaultAnswer> RemovePartyMember(RemovePartyMemberArgs args);

    /// <remarks>Refuses with an error instead of a code, because the error's text tells whether the team is full.</remarks>
    Task<DefaultAnswer> Join(JoinTeamArgs args);

    Task<AskToJoinTeamAnswer> AskToJoin(AskToJoinTeam args);

    [RefusesByCode] Task<DefaultAnswer> AcceptRequest(TeamRequestArgs args);
}

/// <summary>Tells the player's friends, clan and team that the player is back in the menus.</summary>
[Routes("metagame.playerHandler")]
public interface IPresence
{
    /// <remarks>Must not be repeated after a lost answer: it would cancel a search for a match that the player has started since.</remarks>
    /// <returns>The player's team.</returns>
    [ChangesNothing] Task<TeamStatusResponse> SetPlayerOnline(DefaultArgs args);
}
