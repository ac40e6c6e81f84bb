using System.Runtime.CompilerServices;
using Engine.Ui;
using Game.Platform.Preferences;
using Game.Screens.Help;
using Game.Screens.Navigation;

namespace Game.Screens.Tests.Navigation;

public sealed class ViewControllerTests : ScreenTest
{
    private readonly List<string> _calls;
    private readonly TestMenu _menu;

    public ViewControllerTests()
    {
        _calls = Runtime.Get<CallList>().Calls;
        _menu = new TestMenu();
        _menu.PresentAlone();
        _calls.Clear();
    }

    private bool IsInputOpen => Runtime.Get<EventSystem>().Enabled;

    [Fact]
    public void A_popup_appears_above_its_screen_and_leaves_it_as_it_was()
    {
        var popup = new TestPopup();
        _menu.PresentViewController(popup, triggerExitAnimation: false, triggerPresentAnimation: true, () => _calls.Add("entered"));
        Assert.Equal(["menu exit", "popup present"], _calls);
        Assert.Equal(_menu.View()!.GetDepth() + 1, popup.View()!.GetDepth());
        Assert.False(IsInputOpen);

        Frames(20);
        Assert.Equal(["menu exit", "popup present", "popup enter", "entered"], _calls);
        Assert.True(IsInputOpen);
        Assert.Equal("MENU", popup.OriginalLocation);

        _calls.Clear();
        _menu.BackViewController();
        Assert.Equal(["popup dismiss", "popup exit"], _calls);
        Assert.True(IsInputOpen && !_menu.IsPresentingViewController());
        Frames(1);
        Assert.False(popup.ViewSceneObject.Exists());
    }

    [Fact]
    public void The_back_key_closes_what_is_on_top_once_it_has_appeared()
    {
        _menu.PresentViewController(new TestPopup(), triggerExitAnimation: false, triggerPresentAnimation: true, null);
        GoBack();
        Assert.True(_menu.IsPresentingViewController());

        GoBack();
        Assert.False(_menu.IsPresentingViewController());
        Assert.True(_menu.ViewSceneObject!.ActiveSelf);
    }

    [Fact]
    public void Only_one_screen_lies_on_another_and_whatever_is_on_top_goes_first()
    {
        var (first, second, top) = (new TestPopup(), new TestPopup(), new TestPopup { Name = "top" });
        Present(_menu, first);
        Present(_menu, second);
        Assert.False(second.ViewSceneObject!.ActiveSelf);
        Present(first, top);
        Assert.Same(top, _menu.GetTopMostViewController());

        _calls.Clear();
        first.DismissViewController(_ => _calls.Add("gone"));
        Assert.Equal(["top dismiss", "top exit", "popup dismiss", "popup exit", "gone"], _calls);
    }

    [Fact]
    public void A_screen_that_was_hidden_appears_anew()
    {
        var (below, above) = (new TestPopup { Name = "below" }, new TestPopup());
        Present(_menu, below);
        below.PresentViewController(above, triggerExitAnimation: true, triggerPresentAnimation: false, null);
        var canvas = ((CanvasView)below.View()!).Canvas!;
        Assert.False(canvas.Enabled);

        _calls.Clear();
        above.DismissViewController(_ => _calls.Add("gone"));
        Assert.True(canvas.Enabled);
        Assert.False(IsInputOpen);
        Frames(20);
        Assert.Equal(["popup dismiss", "popup exit", "gone", "below enter"], _calls);
        Assert.True(IsInputOpen);
    }

    [Fact]
    public void An_explanation_leaves_as_it_came_and_only_once()
    {
        var closed = 0;
        var popup = Runtime.Get<ViewControllerFactory>().Create<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.PiggyBankTutorial);
        popup.OnClose = () => closed++;
        _menu.PresentViewController(popup, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null);
        Frames(40);
        _menu.BackViewController();
        _menu.BackViewController();
        Assert.Equal((0, false, true), (closed, IsInputOpen, _menu.IsPresentingViewController()));
        Frames(20);
        Assert.Equal((1, true, false), (closed, IsInputOpen, popup.ViewSceneObject.Exists()));
    }

    [Fact]
    public void A_screen_that_the_player_has_closed_is_not_closed_again()
    {
        var popup = new TestPopup();
        Present(_menu, popup);
        _menu.BackViewController();
        _calls.Clear();
        popup.DismissViewController(_ => _calls.Add("gone"));
        Assert.Empty(_calls);
    }

    [Fact]
    public void A_part_that_leaves_does_not_take_the_popup_along()
    {
        var (part, popup) = (new TestPopup { Name = "part" }, new TestPopup());
        _menu.AttachViewController(part);
        Present(_menu, popup);
        part.DismissViewController(null);
        Assert.Same(popup, _menu.GetTopMostViewController());
    }

    [Fact]
    public void Touches_work_again_when_a_screen_ends_before_it_appeared()
    {
        var popup = new TestPopup();
        _menu.PresentViewController(popup, triggerExitAnimation: false, triggerPresentAnimation: true, null);
        Assert.False(IsInputOpen);
        popup.ViewSceneObject!.Destroy();
        Frames(1);
        Assert.True(IsInputOpen);

        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = true;
        new TestMenu().PresentViewController(new TestPopup(), triggerExitAnimation: false, triggerPresentAnimation: true, null);
        Assert.True(IsInputOpen);
    }

    [Fact]
    public void Touches_work_again_when_a_screen_fails()
    {
        Assert.Throws<InvalidOperationException>(() => Present(_menu, new FailingPopup { Fault = "Present" }));
        Assert.True(IsInputOpen);

        var menu = new TestMenu();
        var popup = new FailingPopup { Fault = "Dismiss" };
        Present(menu, popup);
        popup.DismissViewController(null);
        Assert.True(IsInputOpen && !popup.ViewSceneObject!.ActiveSelf);
    }

    private static void Present(ViewController below, ViewController above) =>
        below.PresentViewController(above, triggerExitAnimation: false, triggerPresentAnimation: false, null);
}

internal sealed class CallList
{
    public List<string> Calls { get; } = [];
}

[Screen("MenuView")]
internal sealed class TestMenu : MenuController<MenuView>
{
    public override string ScreenName => "MENU";

    protected override void AfterExit() => Runtime.Current.Get<CallList>().Calls.Add("menu exit");
}

[HoldsOthers, Screen("PopupView")]
internal sealed class FailingPopup : PopupController<PopupView>
{
    /// <summary>The methods that throw.</summary>
    public string Fault { get; set; } = "";

    public override void Destroy()
    {
        Fail();
        base.Destroy();
    }

    protected override void Present() => Fail();
    protected override void AfterEnter() => Fail();
    protected override void Dismiss() => Fail();
    protected override void AfterExit() => Fail();

    private void Fail([CallerMemberName] string method = "")
    {
        if (Fault.Split(' ').Contains(method))
            throw new InvalidOperationException(method);
    }
}

[Screen("PopupView")]
internal class TestPopup : PopupController<PopupView>
{
    public string Name { get; init; } = "popup";

    protected override void Present() => Tell("present");
    protected override void AfterEnter() => Tell("enter");
    protected override void Dismiss() => Tell("dismiss");
    protected override void AfterExit() => Tell("exit");

    private void Tell(string call) => Runtime.Current.Get<CallList>().Calls.Add($"{Name} {call}");
}
