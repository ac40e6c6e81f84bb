using Game.Account.Teams;
using Game.Metagame.Teams;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Asks the player when somebody wants to play with him, unless he wants to be left alone.</summary>
[InMenus]
internal sealed partial class TeamRequestWatch : IDisposable
{
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial ITeams Teams { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private bool _isOver;

    public TeamRequestWatch() => Team.AddCacheObserverCallback(Look, addOnly: false);

    public void Dispose()
    {
        _isOver = true;
        Team.RemoveObserverCallback(Look);
    }

    private void Look(MetagameTeamCache team)
    {
        if (PlayerPreferences.IsTeamUpDoNotDisturb || TeamRequest.Find(team) is not { } request)
            return;

        if (PlayerPreferences.IsSilenced(request.PlayerId))
            Decline(request);
        else if (Wireframe.CurrentViewController?.GetTopMostViewController() is not TeamInvitePopupViewController)
            Ask(request).Forget();
    }

    /// <summary>While the player thinks about one, somebody else may ask.</summary>
    private async Task Ask(TeamRequest request)
    {
        var question = await Screens.Open<TeamInvitePopupViewController>(request, isWanted: () => request.IsPending(Team));
        if (!_isOver && (question != null || !request.IsPending(Team)))
            Look(Team);
    }

    private void Decline(TeamRequest request)
    {
        if (request.Type == TeamUpRequestType.Invite)
            Teams.RejectInvite(new DefaultArgs()).Forget();
        else
            Teams.CancelInvite(new CancelFriendInvite { FriendId = request.PlayerId }).Forget();

        Team.SetTeamUpInvitationConsumed(request.PlayerId);
    }
}
