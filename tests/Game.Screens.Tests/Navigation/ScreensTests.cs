using Engine.Input;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Navigation;

public sealed class ScreensTests : ScreenTest
{
    private SceneWireframe Wireframe => Runtime.Get<SceneWireframe>();
    private Screens Screens => Runtime.Get<Screens>();

    [Fact]
    public async Task Screens_come_on_top_of_all_others_and_tell_their_end()
    {
        Wireframe.PresentRootViewController(new RootMenu());
        var first = Screens.Open<Question>("Sure?");
        var second = Screens.Open<Question>("Really?");
        var top = On<Question>();
        Assert.Equal(("Really?", "QUESTION"), (top.Model, top.OriginalLocation));

        top.Answer = true;
        top.DismissViewController(static left => left.Destroy());
        Assert.True((await second)!.Answer);
        Assert.False(first.IsCompleted);

        // Another root screen closes everything that was open.
        Wireframe.PresentRootViewController(new RootMenu());
        Assert.False((await first)!.Answer);
    }

    [Fact]
    public void A_screen_that_closes_by_itself_takes_its_own_questions_along_and_nothing_else()
    {
        Wireframe.PresentRootViewController(new RootMenu());
        Screens.Open<Question>("Buy?");
        var offer = On<Question>();
        Screens.Open<Question>("Sure?", on: offer);
        offer.End();
        On<RootMenu>();

        Screens.Open<Question>("Buy?");
        offer = On<Question>();
        Screens.Open<Question>("Sure?", on: offer);
        Screens.Open<Question>("Come along?");
        var invitation = On<Question>();
        offer.End();
        Assert.Same(invitation, On<Question>());
        invitation.End();
        On<RootMenu>();

        // A screen that waits for its end can also be closed from below.
        Screens.Open<Question>("Buy?");
        offer = On<Question>();
        Screens.Open<Question>("Come along?");
        offer.End();
        offer.DismissViewController(static left => left.Destroy());
        On<RootMenu>();
    }

    [Fact]
    public async Task Screens_wait_for_the_first_one_on_which_they_can_lie()
    {
        var (wanted, unwanted) = (Screens.Open<Question>("News?"), Screens.Open<Question>("Old?", isWanted: static () => false));
        Wireframe.PresentLoadingView("starting");
        var own = Screens.Open<Question>("Update?", on: Wireframe.CurrentLoadingViewController);
        Assert.Equal("Update?", On<Question>().Model);

        Wireframe.PresentRootViewController(new RootMenu());
        Assert.Equal("News?", On<Question>().Model);
        Assert.Null(await unwanted);
        Assert.False(wanted.IsCompleted || own.IsCompleted);
    }

    [Fact]
    public void Screens_that_waited_do_not_come_while_one_root_takes_the_place_of_another()
    {
        Wireframe.PresentRootViewController(new RootMenu());
        Screens.Open<ViewControllerFactoryTests.Ceremony>();
        var invitation = Screens.Open<ViewControllerFactoryTests.Invitation>();
        Wireframe.PresentRootViewController(new RootMenu());
        On<ViewControllerFactoryTests.Invitation>();
        Assert.False(invitation.IsCompleted);
    }

    [Theory]
    [InlineData("Present")]
    [InlineData("AfterEnter")]
    [InlineData("Dismiss")]
    [InlineData("AfterExit")]
    [InlineData("Destroy")]
    [InlineData("Present Destroy")]
    public async Task A_screen_that_fails_stands_in_nobodys_way(string fault)
    {
        Wireframe.PresentRootViewController(new RootMenu());
        var thrown = Record.Exception(() => Screens.Open<FailingPopup>(setup: popup => popup.Fault = fault).Forget());
        Wait(0.5);
        thrown ??= Record.Exception(() => On<FailingPopup>().DismissViewController(static left => left.Destroy()));
        Assert.Equal(fault.Split(' ').Length, Logged.Count + (thrown == null ? 0 : 1));

        Screens.Open<ViewControllerFactoryTests.Invitation>().Forget();
        var answer = Screens.Ask("error", "error_message", "yes", "no");
        Wait(0.5);
        Tap(Localize("yes"));
        Assert.True(await answer);
        On<ViewControllerFactoryTests.Invitation>();
        GoBack();
        On<RootMenu>();
    }

    /// <summary>Leaving a match, for example, is asked with a red yes and a green no.</summary>
    [Theory]
    [InlineData(PrimaryButtonType.Green, PrimaryButtonType.Blue, true)]
    [InlineData(PrimaryButtonType.Red, PrimaryButtonType.Green, false)]
    [InlineData(PrimaryButtonType.Blue, PrimaryButtonType.Blue, null)]
    public async Task The_enter_key_gives_the_answer_that_the_colour_recommends(PrimaryButtonType yes, PrimaryButtonType no, bool? expected)
    {
        Wireframe.PresentRootViewController(new RootMenu());
        var answer = Screens.Ask("error", "error_message", new PopupButton("yes", yes), new PopupButton("no", no));
        Wait(0.5);
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(0.5);
        Assert.Equal(expected, answer.IsCompleted ? await answer : null);
    }

    [Screen("PopupView")]
    internal sealed class Question : PopupController<PopupView, string>
    {
        public bool Answer { get; set; }

        public void End() => Close();
    }
}
