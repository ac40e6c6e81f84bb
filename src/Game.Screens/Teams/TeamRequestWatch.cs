using Game.Account.AbTests;
using Game.Metagame.AbTests;
using Game.Metagame.Teams;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Teams;

/// <summary>Opens a popup when another player wants to play together, unless the player has turned that off.</summary>
[InMenus]
internal sealed partial class TeamRequestWatch : IDisposable
{
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial TeamReplies Replies { get; }
    [Dependency] private partial MetagameRemoteAbTestCache Tests { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>Seconds that a request waits while the player is in a minigame.</summary>
    private const double SecondsToWaitForMinigame = 15;

    private readonly Action? _whenJoined;
    private bool _isOver;
    private bool _isWaiting;

    public TeamRequestWatch() : this(whenJoined: null)
    {
    }

    /// <param name="whenJoined">Runs after the player has accepted an invitation.</param>
    public TeamRequestWatch(Action? whenJoined)
    {
        _whenJoined = whenJoined;
        Team.AddCacheObserverCallback(Look, addOnly: false);
    }

    public void Dispose()
    {
        _isOver = true;
        Team.RemoveObserverCallback(Look);
    }

    private void Look(MetagameTeamCache team)
    {
        // A player with "do not disturb" sees requests to join later. Invitations are declined at once, because the other team waits for the answer.
        if (TeamRequest.Find(team) is not { } request || (PlayerPreferences.IsTeamUpDoNotDisturb && request.Type == TeamUpRequestType.JoinTeam))
            return;

        if (PlayerPreferences.IsTeamUpDoNotDisturb || PlayerPreferences.IsSilenced(request.PlayerId))
        {
            Replies.Send(request, isAccepted: false).Forget();
            request.Forget(Team);
        }
        else if (IsAbsorbed)
            Postpone().Forget();
        else if (IsDeciding)
            WaitForDecision().Forget();
        else if (Top is not (TeamInvitePopupViewController or TeamInviteViewController))
            Ask(request).Forget();
    }

    private IViewController? Top => Wireframe.CurrentViewController?.GetTopMostViewController();

    private bool IsAbsorbed => Top?.GetType().IsDefined(typeof(AbsorbingAttribute), inherit: true) == true;

    /// <summary>Whether another popup waits for the player's answer. Requests open only above the popup that builds teams.</summary>
    private bool IsDeciding => Top is not (TeamInvitePopupViewController or TeamInviteViewController or TeamBuildingPopupViewController) && Top is ViewController top && top.View() is PopupView;

    /// <summary>Waits until the other popup is closed, so that the player does not accept a request by a tap that was meant for something else.</summary>
    private async Task WaitForDecision()
    {
        if (_isWaiting)
            return;

        _isWaiting = true;
        await GameTask.Until(() => _isOver || !IsDeciding);
        _isWaiting = false;
        if (!_isOver)
            Look(Team);
    }

    /// <summary>Lets a request wait while the player is in a minigame. An invitation is declined if the player is still there afterwards.</summary>
    private async Task Postpone()
    {
        if (_isWaiting)
            return;

        _isWaiting = true;
        await GameTask.Delay(SecondsToWaitForMinigame);
        _isWaiting = false;
        if (_isOver)
            return;

        if (IsAbsorbed && TeamRequest.Find(Team) is { Type: TeamUpRequestType.Invite } request)
        {
            Replies.Send(request, isAccepted: false).Forget();
            request.Forget(Team);
        }
        else
            Look(Team);
    }

    /// <summary>Shows a request, and then the next one that has arrived meanwhile.</summary>
    private async Task Ask(TeamRequest request)
    {
        bool? hasJoined = request.Type == TeamUpRequestType.Invite && !Tests.IsTeamUpSidebarEnabled
            ? (await Screens.Open<TeamInviteViewController>(request, isWanted: () => request.IsPending(Team)))?.HasJoined
            : (await Screens.Open<TeamInvitePopupViewController>(request, isWanted: () => request.IsPending(Team)))?.HasJoined;
        if (!_isOver && hasJoined == true)
            _whenJoined?.Invoke();

        if (!_isOver && (hasJoined != null || !request.IsPending(Team)))
            Look(Team);
    }
}
