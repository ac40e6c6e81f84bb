/*
 * Drives tutorial guides through the main menu and popups, with simulated input and passing time.
 * Most tests call Ask to open a popup whose buttons write to _answer, begin a guide on the shared
 * Overlayer, and then check what can still be tapped. The task that Tap returns tells how a guide
 * ended: true after a press on the highlighted element, false when its screen closed first. The
 * remaining tests compare screen rectangles, to keep the guide's balloon off what the player needs
 * to see.
 */
using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Metagame;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Tutorials;

public sealed class OverlayerTests : ScreenTest
{
    /// <summary>
    /// Written by the popup buttons that Ask sets up. It stays empty until one of them is pressed,
    /// so it also proves that a gesture pressed nothing.
    /// </summary>
    private string _answer = "";

    private Overlayer Overlayer => Runtime.Get<Overlayer>();

    [Fact]
    public async Task A_player_is_led_to_an_element_and_can_touch_nothing_else_until_he_did()
    {
        Ask();
        // The guide looks its target up by scene object name, while Find and Tap in the tests go
        // by the label, so the object needs the name first.
        Find<Button>("Yes").SceneObject.Name = "yes";
        using var guide = Overlayer.Begin();
        guide.Say("shop");
        var tap = guide.Tap("yes");
        Wait(0.5);
        Assert.False(CanTap("No"));
        // The back key must not close a popup while the guide waits for a tap, or the player would
        // lose the highlighted button.
        GoBack();
        On<GenericPopupViewController>();

        Tap("Yes");
        Assert.True(await tap);
        Assert.Equal("yes", _answer);
        On<MainMenuController>();
    }

    [Fact]
    public void The_key_that_stands_for_a_tap_means_what_stands_out()
    {
        Ask();
        using var guide = Overlayer.Begin();
        guide.Show(Find<Button>("No"));
        Wait(0.5);
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(0.1);
        Assert.Equal("no", _answer);
    }

    /// <summary>The highlighted element may be behind another screen after the press.</summary>
    [Fact]
    public async Task The_key_means_nothing_any_more_once_it_was_used()
    {
        Ask();
        using var guide = Overlayer.Begin();
        var tap = guide.Tap(Find<Button>("No"));
        Wait(0.5);
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(0.1);
        Assert.True(await tap);
        Assert.Equal("no", _answer);
        // With nothing selected, a second Enter has no button left to press.
        Assert.Null(Runtime.Get<EventSystem>().Selected);
    }

    [Fact]
    public async Task Nobody_is_left_in_the_dark_without_what_he_is_to_touch()
    {
        Ask();
        var guide = Overlayer.Begin();
        // No element has this name yet, so the guide waits and the popup stays usable.
        var tap = guide.Tap("maybe");
        Wait(0.5);
        Assert.True(CanTap("No"));

        // The darkness appears together with the highlighted element, and goes with it.
        var no = Find<Button>("No").SceneObject;
        no.Name = "maybe";
        Wait(0.5);
        Assert.True(CanTap("No"));
        Assert.False(CanTap("Yes"));
        // Hiding the target has to give back the other buttons at once, even though the guide
        // itself goes on waiting.
        no.SetActive(false);
        Wait(0.5);
        Assert.True(CanTap("Yes"));

        // The guide ends with its screen.
        Tap("Yes");
        Assert.False(await tap);
        // These calls reach a guide that has already ended. They must neither throw nor bring the
        // darkness back.
        guide.Say("shop");
        guide.Show("maybe");
        guide.Dispose();
        On<MainMenuController>();
        Assert.False(Overlayer.IsLeading);
    }

    [Fact]
    public void A_button_that_is_switched_off_is_as_good_as_absent()
    {
        Ask();
        var no = Find<Button>("No");
        using var guide = Overlayer.Begin();
        guide.Tap(no).Forget();
        Wait(0.5);
        Assert.False(CanTap("Yes"));
        // The button stays visible here. Losing Interactable alone is enough to lift the block on
        // the other button.
        no.Interactable = false;
        Wait(0.5);
        Assert.False(Overlayer.IsLeading);
        Assert.True(CanTap("Yes"));
    }

    [Fact]
    public void A_tap_on_another_button_ends_a_guide_but_a_swipe_that_ends_there_does_not()
    {
        Ask();
        using var guide = Overlayer.Begin(canBeLeft: true);
        guide.Tap(Find<Button>("No")).Forget();
        Wait(1);
        var (finger, yes) = (new Finger(Runtime), Find<Button>("Yes"));
        // The offsets bring the finger from 200 above the button down to its centre. It lifts on
        // Yes, but the long way makes it a swipe.
        finger.Drag(yes, new Vector2(0, 200), new Vector2(0, 100), Vector2.Zero);
        Assert.Equal(("", true), (_answer, Overlayer.IsLeading));

        // Every fingertip trembles a little.
        finger.Drag(yes, Vector2.Zero, new Vector2(5, 4), new Vector2(-3, 2));
        // The finger strayed at most about 6.4 units from where it began, the length of (5, 4), so
        // this still counts as a tap.
        Assert.Equal("yes", _answer);
    }

    [Fact]
    public void A_popup_over_a_guided_screen_hears_the_back_key()
    {
        Ask();
        using var guide = Overlayer.Begin();
        guide.Tap(Find<Button>("No")).Forget();
        Wait(0.5);
        Runtime.Get<Screens>().Tell("notice", "shop").Forget();
        Wait(1);
        // The notice now covers the guided popup. Going back has to close the notice only, and
        // leave both the popup and its guide in place.
        Assert.DoesNotContain("Well?", Texts);
        GoBack();
        See("Well?");
        Assert.True(Overlayer.IsLeading);
    }

    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.35f)]
    [InlineData(0.6f)]
    [InlineData(0.95f)]
    public void The_lion_hides_nothing_that_the_player_is_to_touch(float place)
    {
        Open<MainMenuController>();
        var button = Find<RectTransform>("animals");
        var screen = button.GetComponentInParent<Canvas>()!.RectTransform;
        // The point is taken as a share of the canvas rectangle and then turned into a world
        // position. A place of 0.05 puts the button near one side and 0.95 near the other, so the
        // lion cannot pass by standing in one fixed spot.
        button.Position = screen.TransformPoint(new Vector3(screen.Rect.Min + screen.Rect.Size * new Vector2(place, 0.15f), 0));
        using var guide = Overlayer.Begin();
        guide.Say("shop");
        guide.Tap(button).Forget();
        Wait(1);
        Assert.False(OnScreen(Find<RectTransform>("balloon")).Overlaps(OnScreen(button)));
        // Only the lion's centre has to be on the screen; its edges may reach beyond.
        Assert.True(OnScreen(screen).Contains(OnScreen(Find<RectTransform>("lion")).Center));
    }

    [Fact]
    public void The_lion_hides_nothing_of_a_popup_that_he_talks_about()
    {
        Open<MainMenuController>();
        Runtime.Get<Screens>().Open<ChestPopupViewController>(new ChestGlance(Runtime.Get<MetagameCacheCollection>().ChestCache.MatchChests[1], "main_menu")).Forget();
        Wait(0.6);
        using var guide = Overlayer.Begin();
        guide.Say("tutorial_time_to_open_chests");
        guide.Tap("open").Forget();
        Wait(1);
        // Only the open button is to be tapped, but the chances must stay readable too. Single
        // also fails the test if the popup shows no such view or several.
        foreach (var part in (ReadOnlySpan<RectTransform>)[Runtime.Scenes.FindAll<ChestChanceInfoView>().Single().RectTransform, Find<RectTransform>("open")])
            Assert.False(OnScreen(Find<RectTransform>("balloon")).Overlaps(OnScreen(part)));
    }

    private static Rect OnScreen(RectTransform element)
    {
        var (low, high) = (CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(element.Rect.Min, 0))), CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(element.Rect.Max, 0))));
        // Sorting the corners keeps the size positive even if the conversion swaps their order
        // along an axis.
        return Rect.FromMinMax(Vector2.Min(low, high), Vector2.Max(low, high));
    }

    /// <summary>
    /// Leaves a popup with Yes and No open above the main menu, so that closing it leads back to
    /// MainMenuController. Call it before beginning a guide, since a guide ends with its screen.
    /// </summary>
    private void Ask()
    {
        Open<MainMenuController>(Account);
        Runtime.Get<Screens>().Open<GenericPopupViewController>(setup: popup => (popup.Heading, popup.Left, popup.Right) = (
            "Well?", new PopupButton("Yes", PrimaryButtonType.Green, () => _answer = "yes"), new PopupButton("No", PrimaryButtonType.Red, () => _answer = "no"))).Forget();
        Wait(0.6);
    }
}
