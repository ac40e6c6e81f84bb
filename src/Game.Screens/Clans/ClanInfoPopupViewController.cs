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

/// <summary>A clan that the player looks at.</summary>
/// <param name="HasActions">He can join it here, or leave if it is his own.</param>
public sealed record ClanVisit(string ClanId, bool HasActions = false);

/// <summary>Shows all about a clan, whose members lead to their profiles. Its officers decide here who may join.</summary>
/// <remarks>It asks the server itself, and closes with a line where the clan is gone.</remarks>
[Screen]
public sealed partial class ClanInfoPopupViewController : PopupController<ClanInfoPopupView, ClanVisit>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial IClans Clans { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Opens the form of the player's clan for its owner; without that, there is no such button.</summary>
    public Action? EditClan { get; set; }

    /// <summary>Opens the search for other clans; without that, there is no such button.</summary>
    public Action? SearchClans { get; set; }

    /// <summary>Runs before the player leaves his clan.</summary>
    public Action? OnLeave { get; set; }

    [Bind] public partial GetClanAnswer? Answer { get; private set; }

    [Bind] public bool IsLoading => Clan == null;
    [Bind] public bool IsKnown => Clan != null;
    [Bind] public string Name => Clan?.Name ?? "";
    [Bind] public string Description => Clan?.Description ?? "";
    [Bind] public ClanBadge? Badge => Clan?.Badge;
    [Bind] public int Score => Clan?.Score ?? 0;
    [Bind] public string Ranking => Clan is { Ranking: > 0 and var place } ? $"#{place}" : "-";
    [Bind] public int RequiredScore => Clan?.RequiredScore ?? 0;
    [Bind] public bool AutoApproves => Clan?.AutoApprove ?? false;
    [Bind] public string Language => LocalizationPreferences.GetLanguageNameOrDefault(Clan?.Language ?? "");
    [Bind] public string PrivacyKey => AutoApproves ? "clan_type_open" : "clan_by_request";
    [Bind] public int MemberCount => Clan?.Members.Count ?? 0;

    /// <summary>Who wants to join, for those who decide on it, and below them the members.</summary>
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

    /// <summary>The player's own clan is followed while he looks at it.</summary>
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
            // What the player knows of his own clan is better than nothing.
            if (Clan != null || !ViewInstance.Exists())
                return;

            Wireframe.ShowMessage("clan_info_popup_show_error", ToastMessageType.Error);
            Close();
        }
    }

    [Handler] private void Meet(ShownMember shown) => Meet(shown.Member.Id);

    [Handler] private void MeetApplicant(Applicant applicant) => Meet(applicant.Application.ApplicantId);

    private void Meet(string playerId) => Screens.Open<PlayerProfileViewController>(playerId, static profile => profile.ShowsClanInfo = false).Forget();

    /// <summary>What comes of it, the player is told wherever he is then.</summary>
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

    /// <summary>The applicant leaves the list at once; in the end it is as the server knows it, since another officer may have been faster.</summary>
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

/// <summary>Stands above some members of a clan.</summary>
public sealed partial record ClanHeading([property: Bind] string Title);

/// <summary>A member as a row of a list.</summary>
public sealed partial record ShownMember([property: Bind] ClanMember Member);

/// <summary>Somebody who wants to join, as a row of a list.</summary>
public sealed partial record Applicant([property: Bind] ClanApplication Application);

/// <summary>Somebody who wants to join the clan: <c>&lt;ClanInfoPendingMemberCell application="{Application}" onClick="MeetApplicant" onAccept="Accept" onReject="Reject"/&gt;</c>.</summary>
public sealed partial class ClanInfoPendingMemberCell : Button
{
    [Bind] public partial ClanApplication? Application { get; set; }
    [Bind] public string ApplicantName => Application?.ApplicantName ?? "";

    [Field] public ObjectEvent OnAccept { get; private set; } = new();
    [Field] public ObjectEvent OnReject { get; private set; } = new();

    [Handler] private void AcceptIt() => OnAccept.Invoke();
    [Handler] private void RejectIt() => OnReject.Invoke();
}

/// <summary>A line of what is to be known about a clan: <c>&lt;ClanFact key="clan_privacy" valueKey="{PrivacyKey}"/&gt;</c>, or with a <c>text</c>.</summary>
public sealed partial class ClanFact : UiBehaviour
{
    [Bind, TextKey] public partial string Key { get; set; } = "";
    [Bind, TextKey] public partial string ValueKey { get; set; } = "";
    [Bind] public partial string Text { get; set; } = "";
    [Bind] public string Value => ValueKey.Length > 0 ? Localize(ValueKey) : Text;
}
