using Engine.Ui;
using Game.Metagame.Teams;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Teams;

/// <summary>Base class of popups that ask the player to answer another player's request to play together.</summary>
public abstract partial class TeamQuestionController<TView> : PopupController<TView, TeamRequest> where TView : PopupView
{
    [Dependency] private partial TeamReplies Replies { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>Seconds in which a key press is still meant for the screen below, such as the results, where it begins the next match.</summary>
    private const float SecondsToNotice = 0.8f;

    private Reaction<bool>? _pending;

    /// <summary>Whether the player has not answered yet.</summary>
    [Bind] public partial bool IsOpen { get; private set; } = true;

    /// <summary>Whether the enter key and a gamepad accept the request.</summary>
    [Bind] public partial bool HearsKeys { get; private set; }

    /// <summary>Whether the player has accepted an invitation and is in the other team now.</summary>
    public bool HasJoined { get; private set; }

    protected bool IsInvitation => Model.Type == TeamUpRequestType.Invite;

    protected override void Present()
    {
        base.Present();
        HearKeysSoon();

        // The other player may withdraw the request.
        var wasPending = false;
        _pending = new Reaction<bool>(null, () => Model.IsPending(Team), isPending =>
        {
            if (wasPending && IsOpen)
                TellOfEnd();

            wasPending = isPending;
        });
    }

    protected override void Dismiss()
    {
        _pending?.Dispose();
        base.Dismiss();
    }

    /// <summary>Closing the popup declines the request.</summary>
    protected override void OnBackPressed() => Decline();

    /// <summary>Runs after the player's answer.</summary>
    /// <param name="isDone">Whether the server has accepted the answer.</param>
    protected virtual void OnAnswered(bool isAccepted, bool isDone)
    {
    }

    [Handler] private void Accept() => Answer(isAccepted: true).Forget();
    [Handler] private void Decline() => Answer(isAccepted: false).Forget();

    /// <summary>Lets keys answer once the player no longer types into a field below, such as the clan's chat. Enter would send that text.</summary>
    private void HearKeysSoon() => Tween.After(SecondsToNotice, () =>
    {
        HearsKeys = !Events.IsTyping;
        if (!HearsKeys)
            HearKeysSoon();
    }).For(ViewInstance);

    private async Task Answer(bool isAccepted)
    {
        if (!IsOpen)
            return;

        IsOpen = false;
        var isDone = await Replies.Send(Model, isAccepted);
        HasJoined = isDone && isAccepted && IsInvitation;

        // If the player has joined another team, all requests to join the old one are void.
        if (HasJoined)
            Team.SetTeamUpInvitationConsumed();
        else
            Model.Forget(Team);

        OnAnswered(isAccepted, isDone);
        Leave();
        if (HasJoined)
            Menus.GoHome();
    }

    /// <summary>Closes the popup when the request was withdrawn. It says so, unless the other player is in the team already.</summary>
    private void TellOfEnd()
    {
        if (!Team.ActualTeam.ContainsMemberWithId(Model.PlayerId))
            Wireframe.ShowMessage("team_question_over", ToastMessageType.Warning);

        Leave();
    }

    private void Leave()
    {
        IsOpen = false;
        if (ViewInstance.Exists())
            Close();
    }
}
