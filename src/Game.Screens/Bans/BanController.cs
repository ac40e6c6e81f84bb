using System.Text.RegularExpressions;
using Game.Account.Players;
using Game.Platform.Dialogs;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Bans;

/// <summary>Tells a player that he is banned, or what the makers have to say about his behaviour.</summary>
public sealed partial class BanController(SceneWireframe wireframe, IBasicViewControllerFactory factory, string playerId, Ban? ban)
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
        var popup = factory.CreateGenericPopupViewController();
        var (heading, title) = (Say("notice"), Say("ban_notification_1"));
        (popup.ReportName, popup.ButtonsClose, popup.CanBeClosed) = ("BAN_POPUP", false, ban!.Action != "ban");
        var more = new PopupButton(Say(notice.ButtonKey), PrimaryButtonType.Yellow, () => NativePopups.ShowPage(notice.Link));
        if (Links.Appeals.Length > 0 && notice.Link.Length > 0)
            popup.SetupTwoButtons(heading, title, notice.Description, new PopupButton(Say("ban_notification_12"), PrimaryButtonType.Blue, Appeal), more, Read);
        else if (notice.Link.Length > 0)
            popup.SetupSingleButton(heading, title, notice.Description, more.Text, more.Type, more.Pressed, Read);
        else
            popup.SetupNoButton(heading, title, notice.Description, Read);

        popup.SetupFinePrint(Say("user_id", PlayerIds.DisplayablePlayerId(playerId)));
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
            return (Join("ban_notification_3") + Paragraph + Join("ban_notification_4", "ban_notification_5", "ban_notification_13") + Paragraph + Say(Team), "ban_notification_conduct", links.FairPlay);

        if (ban.NotificationType.Contains("self-harm", StringComparison.Ordinal))
        {
            return (Join("selfharm_notification_1", "selfharm_notification_2") + Paragraph
                + Join("selfharm_notification_3", "selfharm_notification_4", "selfharm_notification_5") + Paragraph + Say(Team), "selfharm_notification_hotline", links.Hotline);
        }

        return (Join("ban_notification_2", "ban_notification_3") + Paragraph + Join("ban_notification_4", "ban_notification_5") + Paragraph + Say(Team), "ban_notification_conduct", links.FairPlay);
    }

    /// <summary>Writes a duration such as "2m5d" in days and hours: "65d".</summary>
    public static string GetFilteredDuration(string duration)
    {
        var (hours, days) = (Count('h'), Count('d') + 30 * Count('m'));
        return days < 1 ? $"{hours}h" : hours < 1 ? $"{days}d" : $"{days}d {hours}h";

        long Count(char unit) => Units().Matches(duration).FirstOrDefault(found => found.Value[^1] == unit) is { } found && long.TryParse(found.ValueSpan[..^1], out var count) ? count : 0;
    }

    private void Appeal()
    {
        Analytics.Send(new Appealed("ban_popup"));
        NativePopups.ShowPage(Links.Appeals);
    }

    private static string BanMessage(Ban ban, bool isHack)
    {
        var reason = Say(isHack ? "ban_notification_8" : "ban_notification_2");
        var length = Say("ban_notification_6", ban.Permanent ? Say("permanent") : GetFilteredDuration(ban.Duration));
        var appeal = ban.Permanent ? $"{Say("ban_notification_14")} {Say("ban_notification_11", "7")}" : Say("ban_notification_7");
        return $"{reason} {length}{Paragraph}{Say("ban_notification_13")} {appeal}{Paragraph}{Say(Team)}";
    }

    private static string Join(params ReadOnlySpan<string> keys)
    {
        var texts = new List<string>();
        foreach (var key in keys)
            texts.Add(Say(key));

        return string.Join(' ', texts);
    }

    private static string Say(string key, params object?[] tokens) => LocalizationManager.GetLocalizedString(key, tokens);

    [AnalyticsEvent("AppealsPortalDisplayed")]
    private sealed record Appealed(string Location);

    [GeneratedRegex("[0-9]+[hdm]")] private static partial Regex Units();
}
