using System.Text.RegularExpressions;
using Game.Account.Players;
using Game.Platform.Dialogs;
using Game.Platform.Logs;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Bans;

/// <summary>Tells a player that he is banned, or what the makers have to say about his behaviour.</summary>
public sealed partial class BanController(SceneWireframe wireframe, string playerId, Ban? ban)
{
    [Dependency] private partial BanLinks Links { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private const string Team = "ban_notification_yarvo_team";
    private const string Paragraph = "\n\n";

    /// <summary>Runs when the player has read a notice that he can close.</summary>
    public Action? Read { get; set; }

    /// <summary>Who is muted finds out where he tries to speak.</summary>
    public bool ShouldPresentBan() => ban is { Action: not "mute" };

    /// <returns>The player has been told something.</returns>
    public bool CheckBans()
    {
        if (!ShouldPresentBan() || wireframe.VisibleViewController is not { } root)
            return false;

        var notice = GetContent(ban!, Links);
        var popup = new GenericPopupViewController();
        (popup.Heading, popup.DescriptionTitle, popup.Description) = (Localize("notice"), Localize("ban_notification_1"), GapsAfterWidePunctuation().Replace(notice.Description, ""));
        (popup.ReportName, popup.ButtonsClose, popup.CanBeClosed, popup.OnClosed) = ("BAN_POPUP", false, ban!.Action != "ban", Read);
        if (notice.Link.Length > 0)
            popup.Right = new PopupButton(notice.ButtonKey, PrimaryButtonType.Yellow, () => NativePopups.ShowPage(notice.Link));
        if (notice.Link.Length > 0 && Links.Appeals.Length > 0)
            popup.Left = new PopupButton("ban_notification_12", Pressed: Appeal);

        popup.FinePrint = Localize("user_id", PlayerIds.DisplayablePlayerId(playerId));
        root.GetTopMostViewController().PresentViewController(popup, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        return true;
    }

    /// <summary>What a notice says, and where its button leads.</summary>
    public static (string Description, string ButtonKey, string Link) GetContent(Ban ban, BanLinks links)
    {
        var isHack = ban.Reason.Contains("cheating", StringComparison.Ordinal);
        if (ban.Action == "ban")
            return (BanMessage(ban, isHack), "ban_notification_conduct", isHack ? links.Cheating : links.FairPlay);

        if (ban.Action == "notify" && ban.NotificationType.Contains("code-of-conduct", StringComparison.Ordinal))
            return (Join("ban_notification_3") + Paragraph + Join("ban_notification_4", "ban_notification_5", "ban_notification_13") + Paragraph + Localize(Team), "ban_notification_conduct", links.FairPlay);

        if (ban.NotificationType.Contains("self-harm", StringComparison.Ordinal))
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

    private void Appeal()
    {
        Analytics.Send(new Appealed("ban_popup"));
        NativePopups.ShowPage(Links.Appeals);
    }

    private static string BanMessage(Ban ban, bool isHack)
    {
        var reason = Localize(isHack ? "ban_notification_8" : "ban_notification_2");
        var length = Localize("ban_notification_6", ban.Permanent ? Localize("permanent") : GetFilteredDuration(ban.Duration));
        var appeal = ban.Permanent ? $"{Localize("ban_notification_14")} {Localize("ban_notification_11", "7")}" : Localize("ban_notification_7");
        return $"{reason} {length}{Paragraph}{Localize("ban_notification_13")} {appeal}{Paragraph}{Localize(Team)}";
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

    /// <summary>Chinese sentences follow each other without a space.</summary>
    [GeneratedRegex("(?<=[，。！？]) ")] private static partial Regex GapsAfterWidePunctuation();
}

/// <summary>What comes before a player who may not play has any menus.</summary>
public static class BanNotices
{
    /// <summary>Tells a player what the server has against him; there may be nothing behind it but the loading screen.</summary>
    /// <param name="read">Runs when he closes a notice that he can close.</param>
    /// <returns>False when there is nothing to tell.</returns>
    public static bool PresentBanPopup(this SceneWireframe wireframe, AuthenticatePlayerAnswer answer, Action? read = null)
    {
        if (wireframe.CurrentLoadingViewController is not { } loading)
        {
            LogUtils.LogError("<SceneWireframe> PresentBanPopup() with no _loadingViewController");
            return false;
        }

        if (wireframe.CurrentViewController == null)
            wireframe.Adopt(loading);

        return new BanController(wireframe, answer.DataPlayer?.Id ?? "", answer.DataPlayer?.Ban) { Read = read }.CheckBans();
    }
}
