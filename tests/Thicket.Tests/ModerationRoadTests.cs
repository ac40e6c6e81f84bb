/*
 * Plays through warnings and bans from the operator's side and the player's side at once. Each
 * test starts a PlayerProgram on the shared Accounts, lets Decide carry out an operator's order
 * for that player, and then waits with Until for the effect on screen. Notice is the common probe:
 * it finds the popup that lies on top, if there is one. The first three tests stay at home, while
 * the last one adds a ServerProgram and bans the player in the lobby or in a running match.
 */
using Backend.Bans;
using Backend.Hosting;
using Game.Account.Bans;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Screens.Bans;
using Game.Screens.Navigation;
using Game.Screens.Results;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Tests;

/// <summary>Tests how a player hears of an operator's decisions, on whatever screen.</summary>
public sealed class ModerationRoadTests : AccountsTest
{
    private const int Hour = 60 * 60;

    /// <summary>
    /// A loading screen takes precedence over the current one, because a notice may appear on
    /// either. The result is null when there is no router yet or when anything but a
    /// GenericPopupViewController is on top, so conditions can poll it at any time.
    /// </summary>
    private static GenericPopupViewController? Notice => Runtime.Current.Get<SceneWireframe>() is { } router
        ? (router.CurrentLoadingViewController ?? router.CurrentViewController)?.GetTopMostViewController() as GenericPopupViewController
        : null;

    [Fact]
    public void Who_is_warned_at_home_reads_it_there_and_once()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Decide(ann, static (moderation, order) => moderation.Warn(order), new ModerationArgs { Detail = NoticeKinds.CodeOfConduct });
        ann.Until(static () => Notice is { CanBeClosed: true });
        // The line is cut while the notice is still open. Once the loading screen has gone,
        // exactly one popup view may exist, so connecting again must not stack a second copy on
        // the first.
        ann.LoseLine();
        ann.Until(static () => Runtime.Current.Get<SceneWireframe>().CurrentLoadingViewController == null);
        ann.Wait(1);
        Assert.Single(ann.Runtime.Scenes.FindAll<GenericPopupView>());
        ann.GoBack();
        ann.Wait(2);
        Assert.Null(ann.Top as GenericPopupViewController);
        // The notice was closed before this restart, so it must stay away in the new session too
        // and not just on the current screen.
        ann.Restart();
        ann.Wait(5);
        Assert.Null(ann.Top as GenericPopupViewController);
    }

    [Fact]
    public void A_second_notice_that_comes_while_the_player_reads_the_first_is_shown_after_it()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        Decide(ann, static (moderation, order) => moderation.Warn(order), new ModerationArgs { Detail = NoticeKinds.CodeOfConduct });
        ann.Until(static () => Notice is { CanBeClosed: true });
        Decide(ann, static (moderation, order) => moderation.Warn(order), new ModerationArgs { Detail = NoticeKinds.SelfHarm });
        // The second warning has to reach the account data before the first popup is closed.
        // Otherwise GoBack could come too early, and the test would no longer cover a notice that
        // arrives during reading.
        ann.Until(() => ann.Account.Player.Data.Ban?.NotificationType == NoticeKinds.SelfHarm);
        ann.GoBack();
        ann.Until(static () => Notice is { Description: var text } && text.Contains(Localize("selfharm_notification_1"), StringComparison.Ordinal));
        ann.GoBack();
        // Closing the last notice also clears the ban entry in the account data.
        ann.Until(() => ann.Account.Player.Data.Ban == null);
    }

    [Fact]
    public void Who_is_banned_at_home_reads_what_is_left_and_comes_back_by_himself()
    {
        Publish("support.json", """{"appeals": "https://example.org/appeals"}""");
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        // 50 hours are 2 days and 2 hours, hence the "2d2h" expected in the text below.
        Decide(ann, static (moderation, order) => moderation.Ban(order), new ModerationArgs { Seconds = 50 * Hour });

        // No complaint about the connection comes first.
        ann.Until(static () => Notice != null);
        Assert.Equal("BAN_POPUP", Notice!.ReportName);
        ann.Until(static () => Notice is { CanBeClosed: false, Description: var text, Right.Key: "ban_notification_12" } && text.Contains(BanController.GetFilteredDuration("2d2h"), StringComparison.Ordinal));
        // A new order replaces the running ban: the text changes from "2d2h" to "3h", and
        // afterwards a single popup view may remain.
        Decide(ann, static (moderation, order) => moderation.Ban(order), new ModerationArgs { Seconds = 3 * Hour });
        ann.Until(static () => Notice is { Description: var text } && text.Contains(BanController.GetFilteredDuration("3h"), StringComparison.Ordinal));
        ann.Until(() => ann.Runtime.Scenes.FindAll<GenericPopupView>().Count() == 1);
        // Empty arguments mean zero seconds and not for good, which lifts the ban. The player
        // presses nothing here; the popup has to vanish and uncover home by itself.
        Decide(ann, static (moderation, order) => moderation.Ban(order), new ModerationArgs());
        ann.Until(() => ann.IsAtHome && !ann.IsCovered);
        ann.Until(() => !ann.Runtime.Scenes.FindAll<GenericPopupView>().Any());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_banned_during_a_match_or_before_it_leaves_at_once(bool hasStarted)
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: false);
        using var server = new ServerProgram(Accounts);
        ann.Play();
        ann.Until(static () => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Lobby }, server);
        if (hasStarted)
        {
            server.StartMatch();
            ann.Until(static () => GameCore.MatchReferee is { State: MatchState.Running }, server);
        }

        Decide(ann, static (moderation, order) => moderation.Ban(order), new ModerationArgs { IsForGood = true });
        // The server must have lost its player before the test looks at any screen, in the lobby
        // as well as in a running match.
        ann.Until(() => server.Players == 0, server);
        if (hasStarted)
        {
            // The result of the match comes first.
            ann.Until(() => ann.Top is SummaryScreenViewController, server);
            ann.Press("ExitGamePlay");
        }

        ann.Until(static () => Notice is { CanBeClosed: false, ReportName: "BAN_POPUP" }, server);
    }

    /// <summary>
    /// Overwrites the order's Player with the id of the given player, so callers fill in only the
    /// decision itself. Reading Result blocks until the handler is done, which keeps all its work
    /// inside the transaction that Do provides.
    /// </summary>
    private void Decide(PlayerProgram player, Func<IModeration, ModerationArgs, Task<ModeratedPlayer>> decide, ModerationArgs order)
    {
        order.Player = player.Account.Player.Data.Id;
        Do(transaction => decide(new ModerationHandler(new OperatorCall(transaction)), order).Result);
    }
}
