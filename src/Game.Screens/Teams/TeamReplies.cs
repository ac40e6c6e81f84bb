/*
 * Turns the player's answer to a TeamRequest into one server call, and a failed call into false.
 * Send picks the route through Answer and, if agreeing failed, the message through FindReason. It
 * leaves the request in the queue: the caller removes it with TeamRequest.Forget, as
 * TeamRequestWatch does after declining.
 */
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Teams;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Answers other players' requests to play together.</summary>
public sealed partial class TeamReplies
{
    [Dependency] private partial ITeams Teams { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <returns>Whether the server has accepted the answer. If the player has agreed and the two cannot play together, a message says why.</returns>
    public async Task<bool> Send(TeamRequest request, bool isAccepted)
    {
        try
        {
            await Answer(request, isAccepted);
            return true;
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // A failed refusal stays silent, and so does a failed acceptance when the sender is
            // already in the team.
            if (isAccepted && !Team.ActualTeam.ContainsMemberWithId(request.PlayerId))
                Wireframe.ShowMessage(FindReason(request, failure), ToastMessageType.Error);

            return false;
        }
    }

    /// <summary>
    /// PreconditionFailed means a full team only while the player's own team has no free slot;
    /// otherwise it gets the general text for the request's type, as a cancelled call does.
    /// </summary>
    private string FindReason(TeamRequest request, Exception failure) => failure switch
    {
        RequestException { Code: QuenzaCodes.NotFound } => "team_question_over",
        RequestException { Code: QuenzaCodes.PreconditionFailed } when !Team.IsAnySlotAvailable => "error_team_full",
        _ => request.Type == TeamUpRequestType.Invite ? "error_joining_team" : "error_inviting_friend",
    };

    /// <summary>
    /// JoinTeam and TeamCode share the last two cases.
    /// </summary>
    private Task Answer(TeamRequest request, bool isAccepted) => (request.Type, isAccepted) switch
    {
        (TeamUpRequestType.Invite, true) => Teams.AcceptInvite(new DefaultArgs { Parameter = request.TeamId }),
        (TeamUpRequestType.Invite, false) => Teams.RejectInvite(new DefaultArgs { Parameter = request.TeamId }),
        (_, true) => Teams.AcceptRequest(new TeamRequestArgs { PlayerId = request.PlayerId, TeamId = request.TeamId }),
        _ => Teams.CancelInvite(new CancelFriendInvite { FriendId = request.PlayerId }),
    };
}
