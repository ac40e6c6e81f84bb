using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Account.Teams;
using Game.Metagame.Players;
using Game.Metagame.Teams;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Teams;

/// <summary>Asks the player whether he wants to play with somebody who wants to play with him.</summary>
[Screen, HoldsOthers, CanWait("team request", Once = true)]
public sealed partial class TeamInvitePopupViewController : PopupController<TeamInvitePopupView, TeamRequest>
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial ITeams Teams { get; }
    [Dependency] private partial MetagamePlayerCache Player { get; }
    [Dependency] private partial MetagameTeamCache Team { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private Reaction<bool>? _pending;

    /// <summary>The player has not answered yet.</summary>
    [Bind] public partial bool IsOpen { get; private set; } = true;

    /// <summary>What this player wants next is declined for a while, without asking.</summary>
    [Bind]
    public bool IsIgnored
    {
        get => PlayerPreferences.IsSilenced(Model.PlayerId);
        set
        {
            if (value)
                PlayerPreferences.AddSilencedPlayerToList(new SilencedPlayer(Model.PlayerId, Runtime.Current.Time.UtcNow.ToEpoch()));
            else
                PlayerPreferences.RemoveSilencedPlayerFromList(Model.PlayerId);
        }
    }

    [Bind] public string TitleKey => IsInvitation ? "team_up_invite" : "team_up_let_me_join";
    [Bind] public string IgnoreText => LocalizationManager.GetLocalizedString("team_up_ignore", Model.PlayerName, TimeTexts.SimplePrettyStringFromSeconds(SilencedPlayer.SilenceDurationSeconds));

    private bool IsInvitation => Model.Type == TeamUpRequestType.Invite;

    protected override void Present()
    {
        base.Present();

        // Whoever has asked may think better of it.
        var wasPending = false;
        _pending = new Reaction<bool>(null, () => Model.IsPending(Team), isPending =>
        {
            if (wasPending && IsOpen)
                Leave();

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

    [Handler]
    private void Accept() => Answer(
        "Accepted",
        () => IsInvitation ? Teams.AcceptInvite(new DefaultArgs()) : Teams.AcceptRequest(new TeamRequestArgs { PlayerId = Model.PlayerId, TeamId = Model.TeamId })).Forget();

    [Handler]
    private void Decline() => Answer(
        "Denied",
        () => IsInvitation ? Teams.RejectInvite(new DefaultArgs()) : Teams.CancelInvite(new CancelFriendInvite { FriendId = Model.PlayerId })).Forget();

    private async Task Answer(string result, Func<Task> send)
    {
        if (!IsOpen)
            return;

        IsOpen = false;
        var isAccepted = result == "Accepted";
        try
        {
            await send();
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            if (isAccepted)
                Wireframe.ShowMessage("error_joining_team", ToastMessageType.Error);

            (result, isAccepted) = ("Error", false);
        }

        // Nobody else can join the team that the player leaves for another.
        Team.SetTeamUpInvitationConsumed(isAccepted && IsInvitation ? null : Model.PlayerId);
        Analytics.Send(new TeamUpRequestReceived($"{Model.Type}", result, Player.League, Player.Trophies, Model.TeamId, Model.PlayerId));
        Leave();
        if (isAccepted && IsInvitation)
            Menus.GoHome();
    }

    private void Leave()
    {
        IsOpen = false;
        if (ViewInstance.Exists())
            Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => account.Player.Data.Id = "ann";

    [Sample]
    private static TeamRequest Sample() => new(
        TeamUpRequestType.Invite, "bo", "竹子终结者", 1240, "k7m2q", "game_mode_slot_team",
        [new TeamFace("竹子终结者", Runtime.Current.Get<AssetDatabase>().Load<Sprite>("Panda/Face")), new TeamFace("Mossy", Runtime.Current.Get<AssetDatabase>().Load<Sprite>("Fox/Face"))]);

    /// <summary>The player has answered somebody who wanted to play with him.</summary>
    [AnalyticsEvent("TeamUpRequestReceived")]
    private sealed record TeamUpRequestReceived(string RequestType, string RequestResult, int League, int PlayerTrophies, string TeamId, [property: AnalyticsKey("requesteeID")] string RequesteeId);
}
