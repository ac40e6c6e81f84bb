using Game.Platform.Loading;
using Game.Platform.Reporting;
using Game.Screens.Bans;
using Game.Screens.Navigation;
using Game.Screens.Support;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Navigation;

public sealed class SceneWireframeTests : ScreenTest, IAnalyticsLogger
{
    private readonly List<string> _reported = [];

    private SceneWireframe Router => Runtime.Get<SceneWireframe>();

    [Fact]
    public void The_loading_screen_stays_until_everyone_lets_go()
    {
        Router.PresentLoadingView("starting");
        Router.PresentLoadingView("connection");
        Router.PresentLoadingView("connection");
        Router.AddLoadProgress(new CompletedLoadProgress("bundles"));
        var loading = Router.CurrentLoadingViewController;
        Router.DismissLoading("connection");
        Router.DismissLoading("nobody");
        Assert.Same(loading, Router.CurrentLoadingViewController);

        Router.DismissLoading("starting");
        Assert.Null(Router.CurrentLoadingViewController);
        Frames(40);
        Assert.False(loading!.ViewSceneObject.Exists());
    }

    [Fact]
    public void A_lost_connection_is_told_once_and_everyone_tries_again()
    {
        var tries = new List<string>();
        Router.PresentConnectionError("metagame", "901", () => tries.Add("too early"));
        Router.CancelConnectionError("metagame");
        Assert.NotEmpty(Logged);

        Router.PresentLoadingView("connection");
        Router.PresentConnectionError("metagame", "901", static () => throw new InvalidOperationException());
        Router.PresentConnectionError("metagame", "901", () => tries.Add("metagame"));
        Router.PresentConnectionError("metagame", "902", () => tries.Add("again"));
        Router.PresentConnectionError("chat", "902", () => tries.Add("chat"));
        Wait(0.5);
        See("902");
        Tap("Try again");
        Assert.Equal(["metagame", "again", "chat"], tries);

        // The button of the next message works only after some seconds.
        Router.PresentConnectionError("metagame", "901", () => { });
        Wait(4);
        Assert.False(CanTap("Try again (2)"));
        Wait(2);
        Assert.True(CanTap("Try again"));
    }

    [Fact]
    public void Another_root_takes_everything_on_the_old_one_away()
    {
        var (menu, match, popup) = (new RootMenu(), new RootMenu(), new TestPopup());
        Router.OnBackPressed();
        Router.PresentRootViewController(menu);
        menu.PresentViewController(popup, false, false, null);
        Router.PresentLoadingView("gameplay");
        Router.PresentRootViewController(match);
        Frames(1);
        Assert.False(menu.ViewSceneObject.Exists() || popup.ViewSceneObject.Exists());
        Assert.True(match.ViewSceneObject!.ActiveSelf && Router.CurrentLoadingViewController!.ViewSceneObject!.ActiveSelf);
    }

    [Theory]
    [InlineData("ban", "cheating", "", false, "ban_notification_8")]
    [InlineData("notify", "", "code-of-conduct", true, "ban_notification_13")]
    [InlineData("ban", "", "code-of-conduct", false, "ban_notification_6")]
    [InlineData("warn", "", "self-harm", true, "selfharm_notification_2")]
    [InlineData("warn", "", "", true, "ban_notification_2")]
    [InlineData("mute", "", "", null, "")]
    public void A_player_learns_what_the_server_has_against_him(string action, string reason, string kind, bool? canClose, string says)
    {
        var answer = new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Id = "0123abcdef", Ban = new Ban { Action = action, Reason = reason, NotificationType = kind, Duration = "2m5d" } } };
        Runtime.Get<OperatorPages>().Pages = new SupportPages { Appeals = "https://example.org/appeals" };
        Router.PresentBanPopup(answer);
        Assert.NotEmpty(Logged);
        Router.PresentLoadingView("connection");
        Assert.Equal(canClose != null, Router.PresentBanPopup(answer) != null);
        Assert.False(Router.IsStarting());
        var popup = Router.CurrentLoadingViewController!.GetTopMostViewController() as GenericPopupViewController;
        Assert.Equal(canClose, popup?.CanBeClosed);
        Assert.Contains(says.Length > 0 ? Localize(says, "65d") : "", popup?.Description ?? "", StringComparison.Ordinal);
        Router.OnBackPressed();
        Router.OnBackPressed();
        Assert.Equal(canClose != false, Router.CurrentLoadingViewController.GetTopMostViewController() == Router.CurrentLoadingViewController);
        Assert.True(Router.CurrentLoadingViewController.ViewSceneObject.Exists());
    }

    [Theory]
    [InlineData("ban", true)]
    [InlineData("ban", false)]
    [InlineData("notify", false)]
    public void Notices_speak_of_appeals_only_if_there_is_a_page_for_them(string action, bool isPermanent)
    {
        var ban = new Ban { Action = action, NotificationType = "code-of-conduct", Permanent = isPermanent, Duration = "3d" };
        var pages = Runtime.Get<OperatorPages>();
        Assert.DoesNotContain(Localize("ban_notification_13"), BanController.GetContent(ban, pages).Description, StringComparison.Ordinal);
        pages.Pages = new SupportPages { Appeals = "https://example.org/appeals" };
        Assert.Contains(Localize("ban_notification_13"), BanController.GetContent(ban, pages).Description, StringComparison.Ordinal);
    }

    [Fact]
    public void Of_all_messages_reports_speak_only_of_bans()
    {
        Assert.NotNull(Account);
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Router.PresentLoadingView("connection");
        Router.PresentConnectionError("metagame", "902", static () => { });
        Wait(1);
        Tap("Try again");
        Assert.Empty(_reported);

        Router.PresentBanPopup(new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Ban = new Ban { Action = "ban" } } });
        Assert.Equal(["Interface_ScreenShow BAN_POPUP"], _reported);
    }

    [Fact]
    public void A_notice_on_the_loading_screen_does_not_take_that_away()
    {
        Router.PresentLoadingView("starting");
        Router.PresentBanPopup(new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Ban = new Ban { Action = "notify", NotificationType = "code-of-conduct" } } });
        var loading = Router.CurrentLoadingViewController!;
        Router.PresentRootViewController(new RootMenu());
        Assert.True(loading.ViewSceneObject!.ActiveSelf);

        Router.DismissLoading("starting");
        Frames(40);
        Assert.False(loading.ViewSceneObject.Exists());
        Assert.False(Router.IsStarting());
    }

    [Theory]
    [InlineData("en", "2m5d", "65d")]
    [InlineData("en", "1d6h", "1d 6h")]
    [InlineData("en", "12h", "12h")]
    [InlineData("en", "", "0h")]
    [InlineData("zh-CN", "1d6h", "1天 6小时")]
    public void Bans_are_told_in_days_and_hours(string language, string duration, string expected)
    {
        TextsIn(language);
        Assert.Equal(expected, BanController.GetFilteredDuration(duration));
    }

    [Theory]
    [InlineData('b', 50)]
    [InlineData('笨', 17)]
    public void A_long_message_stays_longer_than_a_short_one(char letter, int length)
    {
        Router.ShowMessage(new string('a', 50));
        Router.ShowLocalizedMessage(new string(letter, length), ToastMessageType.Error);
        Wait(0.3);
        See(new string('a', 50), new string(letter, length));
        Wait(2.2);
        Assert.Single(Texts);
        Wait(1.5);
        Assert.Empty(Texts);
    }

    [Fact]
    public void A_message_said_twice_is_seen_once()
    {
        Router.ShowMessage("soon");
        Wait(0.3);
        Router.ShowMessage("soon");
        Wait(0.3);
        Assert.Single(Texts);
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId.StartsWith("Interface", StringComparison.Ordinal))
            _reported.Add($"{eventId} {parameters["ScreenName"]}");
    }
}

[Engine.Ui.Screen("MenuView")]
internal sealed class RootMenu : SceneViewControllerImplementation<MenuView>;
