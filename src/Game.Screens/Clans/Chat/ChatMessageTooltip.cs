/*
 * Offers the actions for one chat message and carries them out. The bound Can properties are
 * derived from Line and are all false without one, while IsUseful answers for a given line whether
 * a tooltip is worth showing. Each handler hides the tooltip before it opens a profile, a
 * complaint or the appeals page.
 */
using Engine.Ui;
using Game.Metagame;
using Game.Platform.Dialogs;
using Game.Platform.Reporting;
using Game.Screens.Players;
using Game.Screens.Reports;
using Game.Screens.Support;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>The actions for a message: open the author's profile, report the message, or appeal if the player's own message was removed.</summary>
public sealed partial class ChatMessageTooltip : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial OperatorPages Pages { get; }
    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial Screens Screens { get; }

    [Bind] public partial ChatSpeech? Line { get; set; }

    [Bind] public bool CanMeet => Line is { Author.IsOwn: false };
    [Bind] public bool CanReport => Line is { Message.Blocked: false } && ReportCreationPopupViewController.CanReport(AuthorId);
    [Bind] public bool CanAppeal => Line != null && IsAppealable(Line);

    /// <summary>
    /// Empty without a line or a requestor.
    /// </summary>
    private string AuthorId => Line?.Message.Requestor?.PublicId ?? "";

    /// <summary>Whether there is any action for the message.</summary>
    public static bool IsUseful(ChatSpeech line) => line.Author.IsOwn ? IsAppealable(line) : !line.Message.Blocked;

    /// <summary>
    /// Shared by IsUseful and CanAppeal, so that both agree. Even a removed message of the player's
    /// own yields no action while the feature is off or no appeals page is configured.
    /// </summary>
    private static bool IsAppealable(ChatSpeech line) => line is { Author.IsOwn: true, Message.Blocked: true } && Caches.FeatureToggleCache.FeatureStatus.ModeratedMessageAppealButton && Pages.Appeals.Length > 0;

    [Handler]
    private void Meet()
    {
        Hide();
        Screens.Open<PlayerProfileViewController>(AuthorId).Forget();
    }

    [Handler]
    private void Report()
    {
        Hide();
        // Line must be set here, because the complaint quotes the message's text.
        Screens.Open<ReportCreationPopupViewController>(new Complaint(AuthorId, "chat", Line!.Message.Message)).Forget();
    }

    [Handler]
    private void Appeal()
    {
        Hide();
        Analytics.Send(new Appealed("chat"));
        NativePopups.ShowPage(Pages.Appeals);
    }

    /// <summary>
    /// Relies on a TooltipView among the parents.
    /// </summary>
    private void Hide() => GetComponentInParent<TooltipView>()!.Hide();

    [AnalyticsEvent("AppealsPortalDisplayed")]
    private sealed record Appealed(string Location);
}
