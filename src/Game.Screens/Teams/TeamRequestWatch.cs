using Game.Account.AbTests;
using Game.Metagame.AbTests;
using Game.Metagame.Teams;
using Game.Platform.Preferences;
using Game.Screens.Navigation;

namespace Game.Screens.Teams;

/// <summary>Asks the player when somebody wants to play with him, unless he wants to be left alone.</summary>
[InMenus]
internal sealed partial class TeamRequestWatch : IDisposable
{
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial TeamReplies Replies { get; }
    [Dependency] private partial MetagameRemoteAbTestCache Tests { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>So long others wait for somebody who is absorbed in something.</summary>
    private const double Patience = 15;

    private readonly Action? _whenJoined;
    private bool _isOver;
    private bool _isWaiting;

    public TeamRequestWatch() : this(whenJoined: null)
    {
    }

    /// <param name="whenJoined">What the player does once he has accepted an invitation.</param>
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
        if (PlayerPreferences.IsTeamUpDoNotDisturb || TeamRequest.Find(team) is not { } request)
            return;

        if (PlayerPreferences.IsSilenced(request.PlayerId))
        {
            Replies.Send(request, isAccepted: false).Forget();
            Team.SetTeamUpInvitationConsumed(request.PlayerId);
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

    /// <summary>A popup waits for the player's answer. Company is welcome only while he looks for some.</summary>
    private bool IsDeciding => Top is not (TeamInvitePopupViewController or TeamInviteViewController or TeamBuildingPopupViewController) && Top is ViewController top && top.View() is PopupView;

    /// <summary>Nobody shall say yes to one thing while he taps on another.</summary>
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

    /// <summary>Who has invited the player is turned down if he stays where he is, and hears from him otherwise.</summary>
    private async Task Postpone()
    {
        if (_isWaiting)
            return;

        _isWaiting = true;
        await GameTask.Delay(Patience);
        _isWaiting = false;
        if (_isOver)
            return;

        if (IsAbsorbed && TeamRequest.Find(Team) is { Type: TeamUpRequestType.Invite } request)
        {
            Replies.Send(request, isAccepted: false).Forget();
            Team.SetTeamUpInvitationConsumed(request.PlayerId);
        }
        else
            Look(Team);
    }

    /// <summary>While the player thinks about one, somebody else may ask.</summary>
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
