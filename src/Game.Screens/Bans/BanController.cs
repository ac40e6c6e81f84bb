using System.Text.RegularExpressions;
using Game.Account.Bans;
using Game.Account.Players;
using Game.Platform.Dialogs;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Support;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Bans;

/// <summary>Tells players that they are banned, or shows them a notice about their behaviour.</summary>
public sealed partial class BanController(SceneWireframe wireframe, string playerId, Ban? ban)
{
    [Dependency] private partial OperatorPages Pages { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private const string Team = "ban_notification_yarvo_team";
    private const string Paragraph = "\n\n";

    private GenericPopupViewController? _popup;

    /// <summary>Runs when the player has read a notice that can be closed.</summary>
    public Action? Read { get; set; }

    /// <summary>Whether the notice is on the screen.</summary>
    public bool IsOpen => _popup?.ViewSceneObject.Exists() == true;

    /// <summary>A muted player is told only when they try to chat.</summary>
    public bool ShouldPresentBan() => ban is { Action: not "mute" };

    /// <returns>Whether a notice was shown.</returns>
    public bool CheckBans()
    {
        if (!ShouldPresentBan() || wireframe.VisibleViewController is not { } root)
            return false;

        _popup = new GenericPopupViewController { ReportName = "BAN_POPUP", ButtonsClose = false, CanBeClosed = ban!.Action != "ban", OnClosed = Read };
        (_popup.Heading, _popup.DescriptionTitle) = (Localize("notice"), Localize("ban_notification_1"));
        _popup.FinePrint = Localize("user_id", PlayerIds.DisplayablePlayerId(playerId));
        Fill(_popup, ban);
        root.GetTopMostViewController().PresentViewController(_popup, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        return true;
    }

    /// <summary>Puts the latest state into the open notice, for example the time that is left of a ban.</summary>
    /// <returns>False if the notice is not open any more, or the new state needs another kind of notice.</returns>
    public bool Update(Ban? newer)
    {
        if (newer == null || _popup == null || !IsOpen || _popup.CanBeClosed == (newer.Action == "ban"))
            return false;

        Fill(_popup, newer);
        return true;
    }

    /// <summary>The text of a notice, and the page that its button opens.</summary>
    public static (string Description, string ButtonKey, string Link) GetContent(Ban ban, OperatorPages links)
    {
        var isHack = ban.Reason.Contains("cheating", StringComparison.Ordinal);
        var canAppeal = links.Appeals.Length > 0;
        if (ban.Action == "ban")
            return (BanMessage(ban, isHack, canAppeal), "ban_notification_conduct", isHack ? links.Cheating : links.FairPlay);

        if (ban.Action == "notify" && ban.NotificationType.Contains(NoticeKinds.CodeOfConduct, StringComparison.Ordinal))
            return (Join("ban_notification_3") + Paragraph + Join(canAppeal ? ["ban_notification_4", "ban_notification_5", "ban_notification_13"] : ["ban_notification_4", "ban_notification_5"]) + Paragraph + Localize(Team), "ban_notification_conduct", links.FairPlay);

        if (ban.NotificationType.Contains(NoticeKinds.SelfHarm, StringComparison.Ordinal))
        {
            return (Join("selfharm_notification_1", "selfharm_notification_2") + Paragraph
                + Join("selfharm_notification_3", "selfharm_notification_4", "selfharm_notification_5") + Paragraph + Localize(Team), "selfharm_notification_hotline", links.Hotline);
        }

        return (Join("ban_notification_2", "ban_notification_3") + Paragraph + Join("ban_notification_4", "ban_notification_5") + Paragraph + Localize(Team), "ban_notification_conduct", links.FairPlay);
    }

    /// <summary>Writes a duration such as "2m5d" in days and hours: "65d", in the player's language.</summary>
    public static string GetFilteredDuration(string duration)
    {
        var (hours, days) = (Count('h'), Count('d') + 30 * Count('m'));
        return days < 1 ? TimeTexts.Hours(hours) : hours < 1 ? TimeTexts.Days(days) : $"{TimeTexts.Days(days)} {TimeTexts.Hours(hours)}";

        int Count(char unit) => Units().Matches(duration).FirstOrDefault(found => found.Value[^1] == unit) is { } found && int.TryParse(found.ValueSpan[..^1], out var count) ? count : 0;
    }

    private void Fill(GenericPopupViewController popup, Ban told)
    {
        var notice = GetContent(told, Pages);
        popup.Description = GapsAfterWidePunctuation().Replace(notice.Description, "");
        popup.Right = notice.Link.Length > 0 ? new PopupButton(notice.ButtonKey, PrimaryButtonType.Yellow, () => NativePopups.ShowPage(notice.Link)) : null;
        popup.Left = Pages.Appeals.Length > 0 && !IsCare(told) ? new PopupButton("ban_notification_12", Pressed: Appeal) : null;
        if (popup.Right == null)
            (popup.Left, popup.Right) = (null, popup.Left);
    }

    /// <summary>Whether the notice offers help. It contains no decision that the player could appeal against.</summary>
    private static bool IsCare(Ban told) => told.Action != "ban" && told.NotificationType.Contains(NoticeKinds.SelfHarm, StringComparison.Ordinal);

    private void Appeal()
    {
        Analytics.Send(new Appealed("ban_popup"));
        NativePopups.ShowPage(Pages.Appeals);
    }

    /// <param name="canAppeal">Without a page for appeals, the notice does not speak of them.</param>
    private static string BanMessage(Ban ban, bool isHack, bool canAppeal)
    {
        var reason = Localize(isHack ? "ban_notification_8" : "ban_notification_2");
        var length = Localize("ban_notification_6", ban.Permanent ? Localize("permanent") : GetFilteredDuration(ban.Duration));
        var wayToAppeal = ban.Permanent ? $"{Localize("ban_notification_14")} {Localize("ban_notification_11", "7")}" : Localize("ban_notification_7");
        var appeal = canAppeal ? $"{Paragraph}{Localize("ban_notification_13")} {wayToAppeal}" : "";
        return $"{reason} {length}{appeal}{Paragraph}{Localize(Team)}";
    }

    private static string Join(params ReadOnlySpan<string> keys)
    {
        var texts = new List<string>();
        foreach (var key in keys)
            texts.Add(Localize(key));

        return string.Join(' ', texts);
    }

    [AnalyticsEvent("AppealsPortalDisplayed")]
    private sealed record Appealed(string Location);

    [GeneratedRegex("[0-9]+[hdm]")] private static partial Regex Units();

    /// <summary>Finds the spaces between joined sentences where Chinese has none.</summary>
    [GeneratedRegex("(?<=[，。！？]) ")] private static partial Regex GapsAfterWidePunctuation();
}

/// <summary>Shows notices during the login, before the player has any menus.</summary>
public static class BanNotices
{
    /// <summary>Tells a player about a ban or a notice of the server. Behind it there may be only the loading screen.</summary>
    /// <param name="read">Runs when the player closes a notice that can be closed.</param>
    /// <returns>None when there is nothing to tell.</returns>
    public static BanController? PresentBanPopup(this SceneWireframe wireframe, AuthenticatePlayerAnswer answer, Action? read = null)
    {
        if (wireframe.CurrentLoadingViewController is not { } loading)
        {
            LogUtils.LogError("<SceneWireframe> PresentBanPopup() with no _loadingViewController");
            return null;
        }

        if (wireframe.CurrentViewController == null)
            wireframe.Adopt(loading);

        var notice = new BanController(wireframe, answer.DataPlayer?.Id ?? "", answer.DataPlayer?.Ban) { Read = read };
        return notice.CheckBans() ? notice : null;
    }
}
