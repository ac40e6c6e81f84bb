using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Tests.Navigation;

public sealed class ViewControllerFactoryTests : ScreenTest
{
    private readonly List<string> _made = [];

    private ViewControllerFactory Factory => Runtime.Get<ViewControllerFactory>();
    private Screens Screens => Runtime.Get<Screens>();

    [Fact]
    public void Screens_that_can_wait_come_in_their_order_until_one_holds_the_others_back()
    {
        Factory.Lock();
        Ask("first");
        Ask("ceremony", present: _ => Factory.Lock());
        Ask("unwanted", isWanted: false);
        Ask("last");
        Assert.Empty(_made);

        Factory.Unlock();
        Assert.Equal(["first", "ceremony"], _made);
        Factory.Unlock();
        Assert.Equal(["first", "ceremony", "last"], _made);
    }

    [Fact]
    public void Whether_a_screen_is_still_wanted_counts_only_after_waiting()
    {
        Ask("now", isWanted: false);
        Assert.Equal(["now"], _made);

        Factory.CreateViewControllerAsync("later", () => "later", _made.Add, static _ => { }, null);
        Factory.Unlock();
        Assert.Equal(["now"], _made);
        Factory.Lock();
        Factory.Unlock();
        Assert.Equal(["now", "later"], _made);
    }

    [Fact]
    public async Task A_screen_holds_others_back_until_it_is_gone()
    {
        var menu = new TestMenu();
        menu.PresentAlone();
        Screens.Open<Ceremony>().Forget();
        Screens.Open<Invitation>(setup: _ => _made.Add("invitation")).Forget();
        Assert.Null(await Screens.Open<Invitation>(setup: _ => _made.Add("second invitation")));
        Assert.Empty(_made);

        menu.GetTopMostViewController().DismissViewController(static left => left.Destroy());
        Assert.Equal(["invitation"], _made);

        // A ceremony whose constructor throws must not hold others back.
        Assert.ThrowsAny<Exception>(() => Factory.Create<BrokenCeremony>());
        Assert.False(Factory.IsLocked);
    }

    [Fact]
    public async Task Nobody_waits_for_a_screen_that_never_shows_or_is_torn_away()
    {
        var menu = new TestMenu();
        menu.PresentAlone();
        menu.PresentViewController(new TestPopup(), false, false, null);
        menu.PresentViewController(Factory.Create<Ceremony>(), false, false, null);
        Assert.False(Factory.IsLocked);

        await Assert.ThrowsAsync<InvalidOperationException>(() => Screens.Open<Ceremony>(setup: static _ => throw new InvalidOperationException()));
        Assert.False(Factory.IsLocked);

        Screens.Open<Ceremony>().Forget();
        Assert.True(Factory.IsLocked);
        menu.GetTopMostViewController().ViewSceneObject!.Destroy();
        Frames(1);
        Assert.False(Factory.IsLocked);
    }

    private void Ask(string name, bool isWanted = true, Action<string>? present = null) =>
        Factory.CreateViewControllerWhenPossible(name, () => name, _made.Add, present ?? (static _ => { }), () => isWanted);

    [HoldsOthers, Screen("PopupView")]
    internal sealed class Ceremony : PopupController<PopupView>;

    [HoldsOthers, Screen("NoSuchView")]
    internal sealed class BrokenCeremony : PopupController<PopupView>;

    [CanWait("invitation", Once = true), Screen("PopupView")]
    internal sealed class Invitation : PopupController<PopupView>;
}
