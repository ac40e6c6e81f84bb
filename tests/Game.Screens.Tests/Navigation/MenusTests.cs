using Engine.Ui;
using Game.Screens.Home;
using Game.Screens.Navigation;

namespace Game.Screens.Tests.Navigation;

public sealed class MenusTests : ScreenTest
{
    private Screens Screens => Runtime.Get<Screens>();
    private Menus Menus => Runtime.Get<Menus>();

    [Fact]
    public async Task Pages_take_the_place_of_each_other_and_lead_back_home()
    {
        Start();
        var first = Screens.Open<Counter>(setup: static page => page.Count = 1);
        var counter = On<Counter>();
        Assert.Same(counter, Menus.IsOn<Counter>() ? counter : null);

        // It stays as it is for those who are there already.
        Assert.Null(await Screens.Open<Counter>(setup: static page => page.Count = 5));
        Assert.Equal(1, counter.Count);

        var stall = Screens.Open<Stall>();
        Assert.Equal(1, (await first)!.Count);
        GoBack();
        Assert.True(Menus.IsAtHome && stall.IsCompleted);
        GoBack();
        Assert.True(Menus.IsAtHome);

        // Players find it as they left it.
        Screens.Open<Counter>().Forget();
        Assert.Same(counter, On<Counter>());
    }

    [Fact]
    public void Some_pages_are_places_to_come_back_to()
    {
        Start();
        Screens.Open<Crossroads>().Forget();
        Screens.Open<Stall>().Forget();
        Screens.Open<ScreensTests.Question>("Buy?").Forget();
        Screens.Open<Counter>().Forget();
        Screens.Open<Crossroads>().Forget();
        Screens.Open<Stall>().Forget();
        GoBack();
        On<Crossroads>();
        GoBack();
        Assert.True(Menus.IsAtHome);
    }

    [Fact]
    public async Task Going_home_from_home_closes_what_lies_there()
    {
        Start();
        var question = Screens.Open<ScreensTests.Question>("Sure?");
        Menus.GoHome();
        Assert.False((await question)!.Answer);
        On<MainMenuController>();
    }

    [Fact]
    public async Task Who_asked_for_a_ceremony_that_cannot_play_goes_on()
    {
        Start();
        var later = Screens.Open<Homeless>();
        Screens.Open<ViewControllerFactoryTests.Invitation>().Forget();
        Wait(0.5);
        Assert.Null(await later);
        On<ViewControllerFactoryTests.Invitation>();
        Logged.Clear();
    }

    private void Start()
    {
        _ = Account;
        Runtime.Get<SceneWireframe>().PresentRootViewController(new NavigationViewController());
        Menus.GoHome();
        Wait(0.6);
    }

    [Screen("MenuView"), Page]
    internal sealed class Counter : MenuController<MenuView>
    {
        public int Count { get; set; }
    }

    [Screen("MenuView"), Page] internal sealed class Stall : MenuController<MenuView>;
    [Screen("MenuView"), Page(LeadsBack = true)] internal sealed class Crossroads : MenuController<MenuView>;
    [Screen("MenuView"), Ceremony("NoSuchScene")] internal sealed class Homeless : MenuController<MenuView>;
}
