/*
 * Exercises how screens follow each other in the menus: pages that replace one another, popups on
 * top of them, the back key, and ceremonies that play in scenes of their own. Start builds the
 * menus anew and brings the player home, and most tests begin with it. The small controllers at
 * the end share one view and differ in their attributes, which decide how the menus treat them.
 * Opening a screen gives a task that completes when the screen is left, so the tests also check
 * who is still waiting.
 */
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.Screens.BattlePass;
using Game.Screens.Chests;
using Game.Screens.Events;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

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

        // Opening the page again from itself changes nothing.
        Assert.Null(await Screens.Open<Counter>(setup: static page => page.Count = 5));
        Assert.Equal(1, counter.Count);

        var stall = Screens.Open<Stall>();
        // The stall has taken the counter's place, which completes the counter's task with the
        // page itself as result.
        Assert.Equal(1, (await first)!.Count);
        GoBack();
        // Back leads home and not to the counter, because ordinary pages leave no trail.
        Assert.True(Menus.IsAtHome && Menus.CameFrom<Stall>() && stall.IsCompleted);
        // At home there is nowhere further back to go.
        GoBack();
        Assert.True(Menus.IsAtHome);

        // Pages are kept, so that players find them as they left them.
        Screens.Open<Counter>().Forget();
        Assert.Same(counter, On<Counter>());
    }

    /// <summary>B leads back, wherever it is. A does not.</summary>
    [Theory]
    [InlineData(GamepadLabels.Letters, GamepadButton.South, GamepadButton.East)]
    [InlineData(GamepadLabels.SwappedLetters, GamepadButton.East, GamepadButton.South)]
    public void A_gamepad_leads_back_as_well(GamepadLabels labels, GamepadButton a, GamepadButton b)
    {
        Start();
        Screens.Open<Counter>().Forget();
        var input = Runtime.Get<InputState>();
        input.SetGamepadLabels(labels);
        input.SetButton(a, isDown: true);
        Wait(0.1);
        // A is tried first, so that a mix-up of the two buttons shows here.
        Assert.False(Menus.IsAtHome);
        input.SetButton(b, isDown: true);
        Wait(0.1);
        Assert.True(Menus.IsAtHome);
    }

    /// <summary>Both are larger there, as the design is only as wide as the window.</summary>
    [Theory]
    [InlineData(2202, 1125, 1)]
    [InlineData(720, 1280, 1.7f)]
    public void A_popup_and_its_explanations_stay_legible_and_in_sight(int width, int height, float scale)
    {
        Runtime.Get<Screen>().Resize(width, height);
        Open<ReRollChestPopupViewController>();
        new Finger(Runtime).Tap(Runtime.Scenes.FindFirst<InfoButton>()!);
        Wait(1);
        var balloon = Runtime.Scenes.FindAll<TooltipView>().Single(static tooltip => tooltip.Showing).GetBalloonContainer();
        var area = CanvasPoints.AreaOf(balloon);
        // The balloon and the popup are checked apart, as each gets its scale separately from the
        // narrow window.
        Assert.Equal(scale, balloon.LocalScale.X, 0.01f);
        Assert.True(area.X >= 0 && area.Max.X <= width);
        Assert.Equal(scale, Runtime.Scenes.FindFirst<PopupView>()!.Scale, 0.05f);
    }

    [Fact]
    public void An_explanation_does_not_wait_on_a_page_that_was_left()
    {
        Start();
        Screens.Open<Counter>().Forget();
        var page = On<Counter>().ViewSceneObject!;
        // Any part of the page will do as the anchor, so the first child is taken.
        TooltipView.Explain((RectTransform)page.Transform.GetChild(0), "Why?", "Because.");
        Wait(0.5);
        See("Because.");
        GoBack();
        Assert.True(Menus.IsAtHome);

        // The same page object comes back, and an explanation still attached to it would show up
        // again. Eight seconds leave time for that.
        Screens.Open<Counter>().Forget();
        Wait(8);
        Assert.DoesNotContain("Because.", Texts);
    }

    [Fact]
    public void A_popup_from_outside_has_the_back_key_to_itself()
    {
        Start();
        Screens.Open<Counter>().Forget();
        On<Counter>();
        var popup = new SceneObject("Popup");
        // This popup is a bare object that Screens knows nothing about. Its back button must take
        // the key before the page below does.
        popup.AddComponent<BackButton>().Initialize(() => popup.SetActive(false));
        Wait(0.1);
        GoBack();
        Assert.False(popup.ActiveSelf);
        On<Counter>();
        // With the popup inactive, the same key reaches the page again.
        GoBack();
        Assert.True(Menus.IsAtHome);
    }

    [Fact]
    public void Some_pages_are_places_to_come_back_to()
    {
        Start();
        // Crossroads is opened twice but counts once on the way back: from the last stall the
        // first step leads to it and the second leads home. Counter and Stall aren't returned to.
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

    /// <summary>An event has ended while the player was in the shop, so its page leaves at once.</summary>
    [Fact]
    public void A_page_that_has_nothing_to_show_any_more_leads_home()
    {
        Start();
        Screens.Open<Fair>().Forget();
        // Set while the page is in sight, so nothing happens until it is entered again from the
        // stall.
        On<Fair>().IsOver = true;
        Screens.Open<Stall>().Forget();
        GoBack();
        On<MainMenuController>();
        Assert.True(Menus.IsAtHome);
    }

    [Fact]
    public async Task Going_home_from_home_closes_what_lies_there()
    {
        Start();
        var question = Screens.Open<ScreensTests.Question>("Sure?");
        Menus.GoHome();
        // Going home answers the open question with no, so its caller isn't left waiting.
        Assert.False((await question)!.Answer);
        On<MainMenuController>();
    }

    [Fact]
    public void A_page_that_cannot_open_leaves_the_player_at_home()
    {
        Start();
        Screens.Open<Counter>().Forget();
        // The error reaches the caller directly. By then the counter has already been left, so
        // home has to take over.
        Assert.Throws<InvalidOperationException>(() => Screens.Open<Stall>(setup: static _ => throw new InvalidOperationException("No goods today.")).Forget());
        On<MainMenuController>();
        // A failed opening must not leave input switched off.
        Assert.True(Runtime.Get<EventSystem>().Enabled);
    }

    [Fact]
    public void The_menus_open_and_close_with_all_that_works_in_them()
    {
        var work = Runtime.Get<Work>();
        // The broken round comes first: FailingHand throws while the menus open, and Hand must
        // still be made. The second round replaces those menus, so a count of 1 also proves that
        // the old Hand was disposed.
        foreach (var isBroken in (ReadOnlySpan<bool>)[true, false])
        {
            work.IsBroken = isBroken;
            Start();
            On<MainMenuController>();
            Assert.Equal(1, work.Hands);
        }

        work.IsBroken = true;
        Runtime.Get<SceneWireframe>().PresentRootViewController(new RootMenu());
        // FailingHand now throws while the menus close, and that must not keep Hand from being
        // disposed.
        Assert.Equal(0, work.Hands);
    }

    [Fact]
    public async Task Who_asked_for_a_ceremony_that_cannot_play_goes_on()
    {
        Start();
        // Its scene doesn't exist, so the task has to end with null, and the invitation queued
        // behind it must get its turn.
        var later = Screens.Open<Homeless>();
        Screens.Open<ViewControllerFactoryTests.Invitation>().Forget();
        Wait(0.5);
        Assert.Null(await later);
        On<ViewControllerFactoryTests.Invitation>();
        // Drops what the failure has logged, as it is expected here.
        Logged.Clear();
    }

    [Fact]
    public async Task A_ceremony_plays_over_the_menus_in_a_scene_of_its_own_and_others_wait_for_its_end()
    {
        Start();
        // Kept to compare the depth of the cameras later and to see that this scene is active
        // again at the end.
        var (home, ground) = (Top, Runtime.Scenes.Active);
        var first = Screens.Open<Celebration>();
        var celebration = WaitFor<Celebration>();
        var stage = Runtime.Scenes.Active;
        Assert.Equal(("SampleStage", "SampleStage"), (stage.Name, celebration.ViewSceneObject!.Scene.Name));
        var eye = Runtime.Scenes.FindAll<Camera>().Single(camera => camera.SceneObject.Scene == stage && !camera.Orthographic);
        // The camera of the stage must draw above home and below the celebration's own view, with
        // a margin of 0.3 on both sides.
        Assert.InRange(eye.Depth, home!.View()!.GetDepth() + 0.3f, celebration.View()!.GetDepth() - 0.3f);

        // Closing a popup that holds others back does not release them during the ceremony.
        Screens.Open<ViewControllerFactoryTests.Invitation>().Forget();
        var question = Screens.Open<ViewControllerFactoryTests.Ceremony>();
        Wait(0.5);
        GoBack();
        Assert.True(question.IsCompleted);
        On<Celebration>();

        // The caller that waited for the ceremony starts the next one before other screens get their turn.
        var second = Next();
        GoBack();
        // A different celebration, so the second has started although the invitation was waiting
        // first.
        Assert.NotSame(celebration, WaitFor<Celebration>());
        GoBack();
        On<ViewControllerFactoryTests.Invitation>();
        await second;
        // After both ceremonies the old scene is active again and the first stage is unloaded.
        Assert.Equal((ground, false), (Runtime.Scenes.Active, stage.IsValid));

        // Runs up to its first await when called, so it is already waiting when the first ceremony
        // ends.
        async Task Next()
        {
            await first;
            await Screens.Open<Celebration>();
        }
    }

    [Fact]
    public void Ceremonies_on_top_of_each_other_end_in_any_order()
    {
        Start();
        var ground = Runtime.Scenes.Active;
        Screens.Open<Celebration>().Forget();
        var below = WaitFor<Celebration>();
        Screens.Open<ScreensTests.Question>("More?").Forget();
        Screens.Open<Celebration>().Forget();
        WaitFor<Celebration>();
        // Ends the lower ceremony first. What lies on it has to go too, as home must be on top
        // afterwards and just one scene left.
        below.DismissViewController(static left => left.Destroy());
        Wait(0.5);
        On<MainMenuController>();
        Assert.Equal((ground, 1), (Runtime.Scenes.Active, Runtime.Scenes.All.Count));
    }

    [Fact]
    public void Menus_that_go_while_a_ceremony_loads_or_plays_take_it_along()
    {
        Start();
        var playing = Screens.Open<Celebration>();
        WaitFor<Celebration>();
        // Nothing waits for this one, so it is still on its way when the menus are dismissed.
        var late = Screens.Open<Celebration>();
        Runtime.Get<SceneWireframe>().DismissRootViewController();
        Comes(() => late.IsCompleted);
        Wait(0.5);
        // Both callers are released, and input works again even though a ceremony was cut off
        // while loading.
        Assert.True(playing.IsCompleted && late.IsCompleted && Runtime.Get<EventSystem>().Enabled);
        Assert.Single(Runtime.Scenes.All);
    }

    [Fact]
    public void What_is_made_ready_during_a_ceremony_outlives_it()
    {
        Start();
        Screens.Open<Celebration>().Forget();
        WaitFor<Celebration>();
        // Objects made from here on would land in the stage, the active scene, and vanish with it
        // unless they are moved elsewhere.
        var before = Roots();
        ViewController[] later = [new MainMenuController(), new LiveEventsController(), new BattlePassContainerViewController(), new NavigationViewController()];
        Runtime.Get<SceneWireframe>().ShowMessage("Your chest stays closed.");
        var made = Roots().Except(before).ToArray();
        // The message adds to what the controllers make. This also makes sure that the check below
        // has something to look at.
        Assert.True(made.Length > later.Length);
        GoBack();
        Wait(0.5);
        Assert.Single(Runtime.Scenes.All);
        // Compares names and not a count, so a failure tells which objects were lost.
        Assert.Empty(made.Where(static root => !root.Exists()).Select(static root => root.Name));

        IReadOnlyList<SceneObject> Roots() => [.. Runtime.Scenes.All.SelectMany(static scene => scene.Roots)];
    }

    /// <summary>
    /// Can be called again in the same test, where the new navigation replaces the old menus. The
    /// wait lets home settle before a test acts.
    /// </summary>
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

    /// <summary>
    /// Shares the view with Counter, so pages are told apart by their type alone.
    /// </summary>
    [Screen("MenuView"), Page] internal sealed class Stall : MenuController<MenuView>;
    [Screen("MenuView"), Page(LeadsBack = true)] internal sealed class Crossroads : MenuController<MenuView>;

    [Screen("MenuView"), Page(LeadsBack = true)]
    internal sealed class Fair : MenuController<MenuView>
    {
        public bool IsOver { get; set; }

        /// <summary>
        /// Runs on each entry, also on the way back from another page, which is when a page that is
        /// over has to leave.
        /// </summary>
        protected override void AfterEnter()
        {
            base.AfterEnter();
            if (IsOver)
                Runtime.Current.Get<Menus>().Back();
        }
    }

    /// <summary>
    /// The state that both hands share with the test, which reads it from the same runtime.
    /// </summary>
    internal sealed class Work
    {
        public bool IsBroken { get; set; }
        public int Hands { get; set; }
    }

    /// <summary>
    /// Throws when made and when disposed, as the constructor calls Dispose, but just while the
    /// work is broken.
    /// </summary>
    [InMenus]
    internal sealed class FailingHand : IDisposable
    {
        public FailingHand() => Dispose();

        public void Dispose()
        {
            if (Runtime.Current.Get<Work>().IsBroken)
                throw new InvalidOperationException();
        }
    }

    /// <summary>
    /// Counts itself in and out, so Hands is 1 while one set of menus is open and 0 after it has
    /// closed properly. A higher number means a leftover.
    /// </summary>
    [InMenus]
    internal sealed class Hand : IDisposable
    {
        public Hand() => Runtime.Current.Get<Work>().Hands++;
        public void Dispose() => Runtime.Current.Get<Work>().Hands--;
    }

    [Screen("MenuView"), Ceremony("SampleStage")] internal sealed class Celebration : MenuController<MenuView>;
    /// <summary>
    /// Names a scene that can't be loaded, for the ceremony that never plays.
    /// </summary>
    [Screen("MenuView"), Ceremony("NoSuchScene")] internal sealed class Homeless : MenuController<MenuView>;
}
