using Engine.Ui;
using Game.Metagame.Teams;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Teams;

/// <summary>The class behind a popup that asks the player whether he wants to play with somebody who wants to play with him.</summary>
public abstract partial class TeamQuestionController<TView> : PopupController<TView, TeamRequest> where TView : PopupView
{
    [Dependency] private partial TeamReplies Replies { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private Reaction<bool>? _pending;

    /// <summary>The player has not answered yet.</summary>
    [Bind] public partial bool IsOpen { get; private set; } = true;

    /// <summary>The player goes over to the other team.</summary>
    public bool HasJoined { get; private set; }

    protected bool IsInvitation => Model.Type == TeamUpRequestType.Invite;

    protected override void Present()
    {
        base.Present();

        // Whoever has asked may think better of it.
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

    /// <summary>Who closes the question does not want to.</summary>
    protected override void OnBackPressed() => Decline();

    /// <summary>The player has answered.</summary>
    /// <param name="isDone">The server has taken the answer.</param>
    protected virtual void OnAnswered(bool isAccepted, bool isDone)
    {
    }

    [Handler] private void Accept() => Answer(isAccepted: true).Forget();
    [Handler] private void Decline() => Answer(isAccepted: false).Forget();

    private async Task Answer(bool isAccepted)
    {
        if (!IsOpen)
            return;

        IsOpen = false;
        var isDone = await Replies.Send(Model, isAccepted);
        HasJoined = isDone && isAccepted && IsInvitation;

        // Nobody else can join the team that the player leaves for another.
        Team.SetTeamUpInvitationConsumed(HasJoined ? null : Model.PlayerId);
        OnAnswered(isAccepted, isDone);
        Leave();
        if (HasJoined)
            Menus.GoHome();
    }

    /// <summary>Whoever was about to say yes shall not wonder where the question went. Who is in that team already need not be told.</summary>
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
