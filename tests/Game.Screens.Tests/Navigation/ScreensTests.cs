using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Tests.Navigation;

public sealed class ScreensTests : RuntimeTest
{
    private readonly SceneWireframe _wireframe;
    private readonly Screens _screens;

    public ScreensTests()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        (_wireframe, _screens) = (Runtime.Get<SceneWireframe>(), Runtime.Get<Screens>());
    }

    [Fact]
    public async Task Screens_come_on_top_of_all_others_and_tell_their_end()
    {
        _wireframe.PresentRootViewController(new RootMenu());
        var first = _screens.Open<Question>("Sure?");
        var second = _screens.Open<Question>("Really?");
        var top = (Question)_wireframe.CurrentViewController!.GetTopMostViewController();
        Assert.Equal(("Really?", "QUESTION"), (top.Model, top.OriginalLocation));

        top.Answer = true;
        top.DismissViewController(static left => left.Destroy());
        Assert.True((await second)!.Answer);
        Assert.False(first.IsCompleted);

        // Another root takes everything along.
        _wireframe.PresentRootViewController(new RootMenu());
        Assert.False((await first)!.Answer);
    }

    [Fact]
    public async Task Screens_wait_for_the_first_one_on_which_they_can_lie()
    {
        var (wanted, unwanted) = (_screens.Open<Question>("News?"), _screens.Open<Question>("Old?", isWanted: static () => false));
        _wireframe.PresentLoadingView("starting");
        var own = _screens.Open<Question>("Update?", on: _wireframe.CurrentLoadingViewController);
        Assert.Equal("Update?", Top(_wireframe.CurrentLoadingViewController!));

        _wireframe.PresentRootViewController(new RootMenu());
        Assert.Equal("News?", Top(_wireframe.CurrentViewController!));
        Assert.Null(await unwanted);
        Assert.False(wanted.IsCompleted || own.IsCompleted);
    }

    [Fact]
    public void Screens_that_waited_do_not_come_while_one_root_takes_the_place_of_another()
    {
        _wireframe.PresentRootViewController(new RootMenu());
        _screens.Open<ViewControllerFactoryTests.Ceremony>();
        var invitation = _screens.Open<ViewControllerFactoryTests.Invitation>();
        var next = new RootMenu();
        _wireframe.PresentRootViewController(next);
        Assert.IsType<ViewControllerFactoryTests.Invitation>(next.GetTopMostViewController());
        Assert.False(invitation.IsCompleted);
    }

    private static string Top(IViewController root) => ((Question)root.GetTopMostViewController()).Model;

    [Screen("PopupView")]
    internal sealed class Question : PopupController<PopupView, string>
    {
        public bool Answer { get; set; }
    }
}
