using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Metagame.Teams;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>Lets teams with free places invite members through the clan chat.</summary>
public sealed partial class ChatTeams
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial IClanChat Chat { get; }
    [Dependency] private partial MetagameTeamClient Client { get; }
    [Dependency] private partial ChatOutbox Outbox { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private readonly Observable<bool> _isInviting = new();
    private readonly Observable<bool> _isJoining = new();

    /// <summary>Whether the player has clan mates who could come, and the feature is switched on.</summary>
    public bool IsOpen => Caches.ClanCache is { HasClan: true, IsAlone: false } && Caches.FeatureToggleCache.FeatureStatus.ClanPartyInvite;

    /// <summary>Whether an invitation to the player's team is still open, and no member has accepted it.</summary>
    public bool IsInvited => Chat.Messages.Any(static message =>
        message.Requestor?.PublicId == Caches.PlayerCache.PublicId && message.Message == Caches.TeamCache.ActualTeam.Id && ChatInvitations.IsOpen(message) && !IsFollowed(message));

    /// <summary>Whether the player leads a team with free places, without an open invitation.</summary>
    public bool CanInvite =>
        !_isInviting.Value && IsOpen
        && Caches.TeamCache is { ActualTeam: { IsValid: true, Owner.IsLocalPlayer: true } team, ActualGameMode: { } mode } && team.Size < mode.TeamSize
        && !IsInvited;

    private string Mode => Caches.TeamCache.ActualGameMode?.Type.ToString() ?? "";

    /// <summary>Whether a member has accepted the invitation. After that, the remaining places may be announced again.</summary>
    private static bool IsFollowed(ChatMessage invitation) => Chat.Messages.Any(news => ChatInvitations.FindFollowed(Chat.Messages, news) == invitation);

    /// <summary>Invites the clan to the player's team.</summary>
    /// <returns>Whether the message has arrived.</returns>
    public Task<bool> Invite() => Once(_isInviting, async () =>
    {
        var mode = Mode;
        if (!await Outbox.Say(Caches.TeamCache.ActualTeam.Id, ChatMessageType.SystemMessageTeamInvite, "team_code_share_with_clan_failure"))
        {
            Analytics.Send(new FailedToSendInviteToClan(mode));
            return false;
        }

        Analytics.Send(new SentInviteToClan(mode));
        Wireframe.ShowMessage("team_code_share_with_clan_success", ToastMessageType.Confirmation);
        return true;
    });

    /// <summary>Accepts an invitation: joins the team, and announces that in the chat.</summary>
    public Task Join(ChatMessage invitation) => Once(_isJoining, async () =>
    {
        try
        {
            await Client.Join(invitation.Message);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage(failure is RequestException refusal ? EnterTeamCodeViewController.KeyOf(refusal) : "error_joining_team", ToastMessageType.Error);
            return false;
        }

        Wireframe.ShowMessage("main_menu_joined_party", ToastMessageType.Confirmation);
        var acceptance = new SystemMessageTeamInviteAcceptedData { InviteMessageId = invitation.Id, AccepteeName = Caches.Account.Player.Data.Name };
        Outbox.Say(acceptance.Write(), ChatMessageType.MetaSystemMessageTeamInviteAccepted).Forget();
        return true;
    });

    /// <summary>Ignores a second tap while the first request runs.</summary>
    private static async Task<bool> Once(Observable<bool> isBusy, Func<Task<bool>> act)
    {
        if (isBusy.Value)
            return false;

        isBusy.Value = true;
        try
        {
            return await act();
        }
        finally
        {
            isBusy.Value = false;
        }
    }

    [AnalyticsEvent("SentInviteToClan")]
    private sealed record SentInviteToClan(string GameMode);

    [AnalyticsEvent("FailedToSendInviteToClan")]
    private sealed record FailedToSendInviteToClan(string GameMode);
}
