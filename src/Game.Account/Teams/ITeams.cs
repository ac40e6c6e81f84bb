using Game.Account.Routes;
using Protos;

namespace Game.Account.Teams;

/// <summary>Lets players form teams that go into matches together. The id of a team is the code by which others join it.</summary>
[Routes("metagame.teamHandler")]
public interface ITeams
{
    /// <summary>The player's team is different now, or he is invited to this one.</summary>
    static readonly Push<Team> Updated = new("metagame.teamHandler.updateTeam");

    /// <summary>A member plays another character.</summary>
    static readonly Push<ChangeCharPush> CharacterChanged = new("metagame.teamHandler.changeChar");

    /// <summary>Somebody wants to join the player's team.</summary>
    static readonly Push<AskToJoinTeam> Asked = new("metagame.teamHandler.askToJoin");

    /// <summary>Begins a team of its own for the player.</summary>
    [RefusesByCode] Task<TeamStatusResponse> Create(CreateTeamArgs args);

    Task<DefaultAnswer> Leave(DefaultArgs args);

    /// <summary>The match is searched once everybody is ready.</summary>
    Task<DefaultAnswer> SetStatusReady(SetStatusReadyArgs args);

    Task<DefaultAnswer> SetStatusNotReady(DefaultArgs args);

    [RefusesByCode] Task<DefaultAnswer> SetGameMode(SetGameModeArgs args);

    [RefusesByCode] Task<DefaultAnswer> InviteFriend(InviteFriendToTeamArgs args);

    /// <summary>Leaves the player's own team for the one to which he is invited.</summary>
    /// <param name="teamId">Refused when another one has taken its place meanwhile; empty for any.</param>
    [RefusesByCode] Task<TeamStatusResponse> AcceptInvite(DefaultArgs teamId);

    /// <param name="teamId">Another one that has taken its place meanwhile still waits for an answer; empty for any.</param>
    [RefusesByCode] Task<DefaultAnswer> RejectInvite(DefaultArgs teamId);

    /// <summary>Takes an invitation back, or declines somebody's wish to join.</summary>
    [RefusesByCode] Task<TeamStatusResponse> CancelInvite(CancelFriendInvite args);

    [RefusesByCode] Task<DefaultAnswer> RemovePartyMember(RemovePartyMemberArgs args);

    /// <remarks>A refusal is an error, for its text says whether the team is full.</remarks>
    Task<DefaultAnswer> Join(JoinTeamArgs args);

    Task<AskToJoinTeamAnswer> AskToJoin(AskToJoinTeam args);

    [RefusesByCode] Task<DefaultAnswer> AcceptRequest(TeamRequestArgs args);
}

/// <summary>Tells the others that a player is back in the menus.</summary>
[Routes("metagame.playerHandler")]
public interface IPresence
{
    /// <remarks>Who wants a match right afterwards would give it up by asking again.</remarks>
    /// <returns>The player's team.</returns>
    [ChangesNothing] Task<TeamStatusResponse> SetPlayerOnline(DefaultArgs args);
}
