using Engine.Ui;
using Game.Account;
using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Hud;
using Game.Screens.Navigation;
using Game.Screens.Players;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Clans;

/// <summary>A clan to show.</summary>
/// <param name="HasActions">Whether the player can join it here, or leave it if it is the player's own.</param>
public sealed record ClanVisit(string ClanId, bool HasActions = false);

/// <summary>Shows everything about a clan. Members lead to their profiles, and officers decide here on applications.</summary>
/// <remarks>It loads the clan itself, and closes with a message if the clan does not exist any more.</remarks>
[Screen]
public sealed partial class ClanInfoPopupViewController : PopupController<ClanInfoPopupView, ClanVisit>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial IClans Clans { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Opens the form of the clan for its owner. The button is hidden without this callback.</summary>
    public Action? EditClan { get; set; }

    /// <summary>Opens the search for other clans. The button is hidden without this callback.</summary>
    public Action? SearchClans { get; set; }

    /// <summary>Runs before the player leaves the clan.</summary>
    public Action? OnLeave { get; set; }

    [Bind] public partial GetClanAnswer? Answer { get; private set; }

    [Bind] public bool IsLoading => Clan == null;
    [Bind] public bool IsKnown => Clan != null;
    [Bind] public string Name => Clan?.Name ?? "";
    [Bind] public string Description => Clan?.Description ?? "";
    [Bind] public ClanBadge? Badge => Clan?.Badge;
    [Bind] public int Score => Clan?.Score ?? 0;
    [Bind] public string Ranking => Clan is { Ranking: > 0 and var place } ? $"#{place:N0}" : "-";
    [Bind] public int RequiredScore => Clan?.RequiredScore ?? 0;
    [Bind] public bool AutoApproves => Clan?.AutoApprove ?? false;
    [Bind] public string Language => LocalizationPreferences.GetLanguageNameOrDefault(Clan?.Language ?? "");
    [Bind] public string PrivacyKey => AutoApproves ? "clan_type_open" : "clan_by_request";
    [Bind] public int MemberCount => Clan?.Members.Count ?? 0;

    /// <summary>Applications, for those who decide on them, and below them the members.</summary>
    [Bind]
    public IReadOnlyList<object> Rows
    {
        get
        {
            if (Clan == null)
                return [];

            var applications = Decides ? Clan.Applications.ToArray() : [];
            return
            [
                .. applications.Length > 0 ? [new ClanHeading(Localize("clan_pending_n", applications.Length)), .. applications.Select(static application => new Applicant(application))] : Array.Empty<object>(),
                new ClanHeading(Localize("clan_members_n", MemberCount, Caches.Account.Config.ClanConfig.ClanCapacity)),
                .. Clan.Members.InOrder.Select(static member => new ShownMember(member)),
            ];
        }
    }

    [Bind] public bool IsOwn => Caches.ClanCache.ClanId == Model.ClanId;
    [Bind] public bool CanJoin => Model.HasActions && IsKnown && !Caches.ClanCache.HasClan;
    [Bind] public bool CanLeave => Model.HasActions && IsOwn;
    [Bind] public bool CanSearch => CanLeave && SearchClans != null;
    [Bind] public bool CanEdit => CanLeave && EditClan != null && Rank == MetagameClanConfig.Owner;

    /// <summary>The shown clan. The player's own clan comes from the cache, so that the popup follows its changes.</summary>
    private GetClanAnswer? Clan => IsOwn && Caches.ClanCache.Details is { } own ? own : Answer;

    private string Rank => IsOwn ? Caches.ClanCache.PlayerInfo.Rank : "";

    private bool Decides => Rank is MetagameClanConfig.Owner or MetagameClanConfig.Officer;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
        Load().Forget();
    }

    private async Task Load()
    {
        try
        {
            Answer = await Client.GetClan(Model.ClanId);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            // The cached state of the player's own clan is good enough.
            if (Clan != null || !ViewInstance.Exists())
                return;

            Wireframe.ShowMessage("clan_info_popup_show_error", ToastMessageType.Error);
            Close();
        }
    }

    [Handler] private void Meet(ShownMember shown) => Meet(shown.Member.Id);

    [Handler] private void MeetApplicant(Applicant applicant) => Meet(applicant.Application.ApplicantId);

    private void Meet(string playerId) => Screens.Open<PlayerProfileViewController>(playerId, static profile => profile.ShowsClanInfo = false).Forget();

    /// <summary>Closes the popup when the request is sent. The player is told the result on any screen.</summary>
    [Handler]
    private void Join()
    {
        this.ReportClick("ClanInfoJoinButton");
        Close();
    }

    [Handler] private void Edit() => EditClan?.Invoke();

    [Handler] private void Search() => SearchClans?.Invoke();

    [Handler] private void Leave() => AskToLeave().Forget();

    private async Task AskToLeave()
    {
        this.ReportClick("ClanInfoLeaveButton");
        if (!await Screens.Ask("clan_leave_title", "clan_leave_confirm", yes: new("clan_leave", PrimaryButtonType.Red), no: new("cancel", PrimaryButtonType.Green)) || !IsOwn)
            return;

        OnLeave?.Invoke();
        if (ViewInstance.Exists())
            Close();

        try
        {
            await Client.LeaveClan();
            Analytics.Send(new LeftClan(Model.ClanId));
            Wireframe.ShowMessage("clan_leave_success", ToastMessageType.Confirmation);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage("clan_leave_error", ToastMessageType.Error);
        }
    }

    [Handler]
    private void Accept(Applicant applicant) => Decide(applicant.Application, Clans.ApproveApplication, "clan_accept_application", new AcceptedClanMember(applicant.Application.ApplicantId, Model.ClanId)).Forget();

    [Handler]
    private void Reject(Applicant applicant) => Decide(applicant.Application, Clans.DenyApplication, "clan_deny_application", new RejectedClanMember(applicant.Application.ApplicantId, Model.ClanId)).Forget();

    /// <summary>Removes the applicant from the list at once, and reloads the clan afterwards, since another officer may have decided first.</summary>
    private async Task Decide(ClanApplication application, Func<DefaultArgs, Task<DefaultAnswer>> answer, string key, object report)
    {
        Caches.ClanCache.RemoveApplication(application.ApplicantId);
        try
        {
            await answer(new DefaultArgs { Parameter = application.ApplicantId });
            Analytics.Send(report);
            Wireframe.ShowMessage($"{key}_success", ToastMessageType.Confirmation);
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.PreconditionFailed && refusal.Message.Contains("player is already in a clan", StringComparison.Ordinal))
        {
            Wireframe.ShowLocalizedMessage(Localize("player_is_already_in_another_clan", AnnouncementItemFactory.Plain(application.ApplicantName)), ToastMessageType.ForbiddenAction);
        }
        catch (RequestException refusal) when (refusal.Message == ClanRules.NoRoom)
        {
            Wireframe.ShowMessage("error_clan_full", ToastMessageType.ForbiddenAction);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            Wireframe.ShowMessage($"{key}_error", ToastMessageType.Error);
        }

        await Load();
    }

    [Sample] private static ClanVisit Sample() => new("otters", HasActions: true);

    [Sample] private static void Sample(PlayerAccount account) => ClanSamples.Found(account);

    [AnalyticsEvent("LeftClan")]
    private sealed record LeftClan(string ClanId);

    [AnalyticsEvent("AcceptedClanMember")]
    private sealed record AcceptedClanMember(string PlayerId, string ClanId);

    [AnalyticsEvent("RejectedClanMember")]
    private sealed record RejectedClanMember(string PlayerId, string ClanId);
}

/// <summary>The heading above a group of members or applicants.</summary>
public sealed partial record ClanHeading([property: Bind] string Title);

/// <summary>A member, as a row of the list.</summary>
public sealed partial record ShownMember([property: Bind] ClanMember Member);

/// <summary>An applicant, as a row of the list.</summary>
public sealed partial record Applicant([property: Bind] ClanApplication Application);

/// <summary>
/// An applicant with buttons to accept or reject:
/// <c>&lt;ClanInfoPendingMemberCell application="{Application}" onClick="MeetApplicant" onAccept="Accept" onReject="Reject"/&gt;</c>.
/// </summary>
public sealed partial class ClanInfoPendingMemberCell : Button
{
    [Bind] public partial ClanApplication? Application { get; set; }
    [Bind] public string ApplicantName => Application?.ApplicantName ?? "";

    [Field] public ObjectEvent OnAccept { get; private set; } = new();
    [Field] public ObjectEvent OnReject { get; private set; } = new();

    [Handler] private void AcceptIt() => OnAccept.Invoke();
    [Handler] private void RejectIt() => OnReject.Invoke();
}

/// <summary>A fact about a clan: <c>&lt;ClanFact key="clan_privacy" valueKey="{PrivacyKey}"/&gt;</c>, or with a <c>text</c>.</summary>
public sealed partial class ClanFact : UiBehaviour
{
    [Bind, TextKey] public partial string Key { get; set; } = "";
    [Bind, TextKey] public partial string ValueKey { get; set; } = "";
    [Bind] public partial string Text { get; set; } = "";
    [Bind] public string Value => ValueKey.Length > 0 ? Localize(ValueKey) : Text;
}
