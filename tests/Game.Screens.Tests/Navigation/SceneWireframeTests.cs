using Game.Platform.Loading;
using Game.Screens.Bans;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Navigation;

public sealed class SceneWireframeTests : RuntimeTest
{
    private readonly SceneWireframe _router;

    public SceneWireframeTests()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        _router = Runtime.Get<SceneWireframe>();
    }

    [Fact]
    public void The_loading_screen_stays_until_everyone_lets_go()
    {
        _router.PresentLoadingView("starting");
        _router.PresentLoadingView("connection");
        _router.PresentLoadingView("connection");
        _router.AddLoadProgress(new CompletedLoadProgress("bundles"));
        var loading = _router.CurrentLoadingViewController;
        _router.DismissLoading("connection");
        _router.DismissLoading("nobody");
        Assert.Same(loading, _router.CurrentLoadingViewController);

        _router.DismissLoading("starting");
        Assert.Null(_router.CurrentLoadingViewController);
        Frames(40);
        Assert.False(loading!.ViewSceneObject.Exists());
    }

    [Fact]
    public void A_lost_connection_is_told_once_and_everyone_tries_again()
    {
        var tries = new List<string>();
        _router.PresentConnectionError("metagame", "901", () => tries.Add("too early"));
        _router.CancelConnectionError("metagame");
        Assert.NotEmpty(Logged);

        _router.PresentLoadingView("connection");
        _router.PresentConnectionError("metagame", "901", () => tries.Add("metagame"));
        _router.PresentConnectionError("metagame", "902", () => tries.Add("again"));
        _router.PresentConnectionError("chat", "902", () => tries.Add("chat"));
        var popup = Popup();
        Assert.Equal(("901", true), (popup.FinePrint, popup.Right!.IsOpen));
        popup.ViewSceneObject!.GetComponentsInChildren<PrimaryButton>()[^1].Click();
        Assert.Equal(["metagame", "again", "chat"], tries);

        // The next one can only be answered after a while.
        _router.PresentConnectionError("metagame", "901", () => { });
        Assert.NotSame(popup, Popup());
        Assert.False(Popup().Right!.IsOpen);
        Frames(330);
        Assert.True(Popup().Right!.IsOpen);
    }

    [Fact]
    public void Another_root_takes_everything_on_the_old_one_away()
    {
        var (menu, match, popup) = (new RootMenu(), new RootMenu(), new TestPopup());
        _router.OnBackPressed();
        _router.PresentRootViewController(menu);
        menu.PresentViewController(popup, false, false, null);
        _router.PresentLoadingView("gameplay");
        _router.PresentRootViewController(match);
        Frames(1);
        Assert.False(menu.ViewSceneObject.Exists() || popup.ViewSceneObject.Exists());
        Assert.True(match.ViewSceneObject!.ActiveSelf && _router.CurrentLoadingViewController!.ViewSceneObject!.ActiveSelf);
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
        _router.PresentBanPopup(answer);
        Assert.NotEmpty(Logged);
        _router.PresentLoadingView("connection");
        _router.PresentBanPopup(answer);
        Assert.False(_router.IsStarting());
        var popup = _router.CurrentLoadingViewController!.GetTopMostViewController() as GenericPopupViewController;
        Assert.Equal(canClose, popup?.CanBeClosed);
        Assert.Contains(says, popup?.Description ?? "", StringComparison.Ordinal);
        _router.OnBackPressed();
        _router.OnBackPressed();
        Assert.Equal(canClose != false, _router.CurrentLoadingViewController.GetTopMostViewController() == _router.CurrentLoadingViewController);
        Assert.True(_router.CurrentLoadingViewController.ViewSceneObject.Exists());
    }

    [Fact]
    public void A_notice_on_the_loading_screen_does_not_take_that_away()
    {
        _router.PresentLoadingView("starting");
        _router.PresentBanPopup(new AuthenticatePlayerAnswer { DataPlayer = new DataPlayer { Ban = new Ban { Action = "notify", NotificationType = "code-of-conduct" } } });
        var loading = _router.CurrentLoadingViewController!;
        _router.PresentRootViewController(new RootMenu());
        Assert.True(loading.ViewSceneObject!.ActiveSelf);

        _router.DismissLoading("starting");
        Frames(40);
        Assert.False(loading.ViewSceneObject.Exists());
        Assert.False(_router.IsStarting());
    }

    [Theory]
    [InlineData("2m5d", "65d")]
    [InlineData("1d6h", "1d 6h")]
    [InlineData("12h", "12h")]
    [InlineData("", "0h")]
    public void Bans_are_told_in_days_and_hours(string duration, string expected) => Assert.Equal(expected, BanController.GetFilteredDuration(duration));

    [Fact]
    public void A_long_message_stays_longer_than_a_short_one()
    {
        _router.ShowMessage("nobody can show this yet");
        _router.SetToastViewFactory(Runtime.Current.Get<AssetDatabase>().Load<ToastViewFactory>()!);
        _router.ShowMessage(new string('a', 50));
        _router.ShowLocalizedMessage(new string('b', 50), ToastMessageType.Error);
        Frames(1);
        Assert.Equal(2, Toasts());
        Frames(130);
        Assert.Equal(1, Toasts());
        Frames(90);
        Assert.Equal(0, Toasts());
    }

    private int Toasts() => Runtime.Scenes.FindAll<ToastView>().Count();

    private GenericPopupViewController Popup() => (GenericPopupViewController)_router.CurrentLoadingViewController!.GetTopMostViewController();
}

[Engine.Ui.Screen("MenuView")]
internal sealed class RootMenu : SceneViewControllerImplementation<MenuView>;
