/*
 * Checks how touches, the mouse, keys and gamepads become pointer events on UI elements, and which
 * of them count as clicks. The tests feed raw changes into the shared InputState, often several
 * before one frame, and run frames in which the event system delivers them. EventRecorder elements
 * list what reached them, while real buttons count clicks. Most positions are offsets from the
 * middle of the screen at about (1101, 562), and the number of frames between two taps matters,
 * because quick repeats at one place are held back.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class EventTests : RuntimeTest
{
    /// <summary>After these frames, a click no longer counts as the second one of a double click.</summary>
    private const int DoubleClickFrames = 18;

    private readonly InputState _input;
    /// <summary>
    /// Parent of the elements that name no other one; later children lie in front of earlier ones.
    /// </summary>
    private readonly RectTransform _canvas;

    /// <summary>
    /// At this screen size the canvas is 2202 by 1125 units, so one unit is one pixel and the
    /// middle lies at (1101, 562.5). An element of size 200 in the middle then reaches from x =
    /// 1001 to 1201.
    /// </summary>
    public EventTests()
    {
        Runtime.Get<Screen>().Resize(2202, 1125);
        _input = Runtime.Get<InputState>();
        _canvas = RectTransform.Create("Canvas");
        _canvas.AddComponent<Canvas>();
    }

    [Fact]
    public void ATapWithinOneFrameClicksWhatIsInFront()
    {
        var back = AddRecorder("Back", 400);
        var front = AddRecorder("Front", 200);

        // Both elements lie here, and the later one takes the tap. The exit follows because a
        // lifted finger no longer points at anything.
        Tap(1101, 562);
        Assert.Equal(["enter", "down", "up", "click", "exit"], front.Events);

        // x = 1251 is beyond Front, which ends at 1201, but within Back, which ends at 1301.
        Tap(1101 + 150, 562);
        Assert.Equal(["enter", "down", "up", "click", "exit"], back.Events);
    }

    [Fact]
    public void AListenerThatFailsKeepsNoTapFromItsButton()
    {
        var button = AddRecorder("Button", 200);
        // Both listeners throw during the tap, yet the button must receive the complete sequence.
        Runtime.Get<EventSystem>().Pressing += static _ => throw new InvalidOperationException();
        Runtime.Get<EventSystem>().Clicking += static _ => throw new InvalidOperationException();
        Tap(1101, 562);
        Assert.Equal(["enter", "down", "up", "click", "exit"], button.Events);
    }

    [Fact]
    public void ASwipeWithinOneFrameClicksNothing()
    {
        var (start, end) = (AddRecorder("Start", 200), AddRecorder("End", 200));
        end.GetComponent<RectTransform>()!.AnchoredPosition = new Vector2(300, 0);
        // The finger goes down on Start and up on End, which begins at x = 1301. The press stays
        // with Start, so End sees the finger pass but gets neither down nor up.
        _input.SetTouch(1, TouchPhase.Began, new Vector2(1101, 562));
        _input.SetTouch(1, TouchPhase.Moved, new Vector2(1401, 562));
        _input.SetTouch(1, TouchPhase.Ended, new Vector2(1401, 562));
        Frames(3);
        Assert.Contains("drag", start.Events);
        Assert.Equal(["enter", "exit"], end.Events);
    }

    [Fact]
    public void ALaterCanvasWithAHigherCameraDepthComesFirst()
    {
        AddRecorder("Low", 200);
        var other = RectTransform.Create("Other").AddComponent<Canvas>();
        // The depth decides between canvases, and the hits are listed from front to back.
        other.Camera!.Depth = 0.5f;
        var high = RectTransform.Create("High", other.Transform).AddComponent<Image>();
        high.SceneObject.Tag = "Marked";
        Frames(1);

        var hits = new List<PointerHit>();
        Runtime.Get<EventSystem>().FindAll(new Vector2(1101, 562), hits);

        Assert.Equal(["High", "Low"], hits.Select(hit => hit.SceneObject!.Name));
        Assert.Equal(("Marked", Canvas.UiLayer), (hits[0].Tag, hits[0].Layer));
    }

    [Fact]
    public void ALikenessStandsAboveEverythingAndHandsOnWhatHappensToIt()
    {
        var button = AddRecorder("Button", 200);
        var above = RectTransform.Create("Above").AddComponent<Canvas>();
        above.Camera!.Depth = 1;
        var shade = RectTransform.Create("Shade", above.Transform).AddComponent<Image>();
        shade.RectTransform.SizeDelta = new Vector2(1000);
        Tap(1101, 562);
        // The shade covers x from 601 to 1601 on a canvas in front, so the button behind it gets
        // nothing.
        Assert.Empty(button.Events);

        var likeness = RectTransform.Create("Likeness", above.Transform).AddComponent<Likeness>();
        // The likeness lies above the shade, and what happens to it is passed to the button that
        // it shows.
        likeness.Source = (RectTransform)button.Transform;
        Tap(1101, 562);
        Assert.Equal(["enter", "down", "up", "click", "exit"], button.Events);
        Tap(1101 + 150, 562);
        // x = 1251 is outside the button's likeness, so the shade takes the tap and the five
        // events of the first one remain.
        Assert.Equal(5, button.Events.Count);
    }

    [Fact]
    public void DraggingAListTakesThePressFromAButtonInIt()
    {
        var view = RectTransform.Create("View", _canvas);
        view.SizeDelta = new Vector2(400);
        view.AddComponent<TouchArea>();
        var scroll = view.AddComponent<ScrollRect>();
        scroll.Content = RectTransform.Create("Content", view);
        // The content spans the width of the view and hangs from its top, so a zero width in
        // SizeDelta means exactly as wide as the view.
        scroll.Content.Anchor = Anchor.Parse("fill top", null);
        scroll.Content.SizeDelta = new Vector2(0, 1000);
        var clicks = 0;
        var button = RectTransform.Create("Button", scroll.Content).AddComponent<Image>().AddComponent<Button>();
        button.RectTransform.Anchor = Anchor.Parse("top", null);
        button.OnClick.Add(() => clicks++);
        Frames(1);

        Touch(TouchPhase.Began, 1101, 700);
        Assert.True(button.IsPressed);
        Touch(TouchPhase.Moved, 1101, 740);
        Touch(TouchPhase.Moved, 1101, 800);
        // Once the finger has moved far enough for a drag, the list owns the press, so lifting the
        // finger over the button clicks nothing.
        Assert.False(button.IsPressed);
        // The finger travels 100 pixels up, of which the content follows 92.
        Assert.Equal(92, scroll.Content.AnchoredPosition.Y, 0.1f);
        Touch(TouchPhase.Ended, 1101, 800);
        Assert.Equal(0, clicks);

        // What lies under a finger that stops the list is there by chance.
        scroll.Velocity = new Vector2(0, 400);
        Tap(1101, 780);
        // The first tap stops the moving list and does no more; the second meets a list at rest
        // and clicks.
        Assert.Equal((0, Vector2.Zero), (clicks, scroll.Velocity));
        Tap(1101, 780);
        Assert.Equal(1, clicks);

        // A list that scrolls beyond its end springs back.
        scroll.Velocity = new Vector2(0, 9000);
        Frames(240);
        // The content is 1000 high and the view 400, so the end lies at 1000 - 400 = 600, where
        // the list must have settled.
        Assert.Equal(600, scroll.Content.AnchoredPosition.Y, 0.5f);
    }

    [Fact]
    public void SwitchingTheSystemOffEndsPressesWithoutAClick()
    {
        var recorder = AddRecorder("One", 200);
        Touch(TouchPhase.Began, 1101, 562);
        Runtime.Get<EventSystem>().Enabled = false;
        // The press ends with an up but no click, as the player has not let go.
        Assert.Equal(["enter", "down", "up", "exit"], recorder.Events);

        Touch(TouchPhase.Ended, 1101, 562);
        Tap(1101, 562);
        // Neither lifting the old finger nor a whole tap adds to the four events while the system
        // is off.
        Assert.Equal(4, recorder.Events.Count);

        Runtime.Get<EventSystem>().Enabled = true;
        Tap(1101, 562);
        // The last event is the exit, so the click is the one before it.
        Assert.Equal("click", recorder.Events[^2]);
    }

    [Theory]
    [InlineData("mask")]
    [InlineData("group")]
    [InlineData("inactive")]
    public void WhatIsCutOffOrSwitchedOffMeetsNoPointer(string how)
    {
        // The window reaches from x = 1051 to 1151 and its child from 901 to 1301. The tap at 1201
        // hits the child outside the window, so the mask has to cut it off; the other two cases
        // stop the child as a whole.
        var window = RectTransform.Create("Window", _canvas);
        window.SizeDelta = new Vector2(100);
        var recorder = AddRecorder("One", 400, window);
        if (how == "mask")
            window.AddComponent<Mask>();
        else if (how == "group")
            window.AddComponent<CanvasGroup>().BlocksRaycasts = false;
        else
            window.SceneObject.SetActive(false);

        Tap(1101 + 100, 562);
        Assert.Empty(recorder.Events);
    }

    [Fact]
    public void KeysPlayAStickAsAFingerWould()
    {
        var stick = AddRecorder("Stick", 200);
        // Sets the field through the content types, by the name that it has there.
        ContentTypes.Of(typeof(ControlBinding))!.FindField("source")!.Set(stick.AddComponent<ControlBinding>(), ControlSource.Move);
        Frames(1);

        _input.SetKey(Key.W, true);
        _input.SetKey(Key.D, true);
        Frames(2);
        // A held stick drags again and again, so repeats are left out of the comparison.
        Assert.Equal(["down", "drag"], stick.Events.Distinct());
        var way = stick.LastPosition - new Vector2(1101, 562.5f);
        // W and D together point up and to the right in equal parts, an angle of 45 degrees from
        // the middle of the stick.
        Assert.Equal(MathF.PI / 4, MathF.Atan2(way.Y, way.X), 0.01f);

        _input.SetKey(Key.W, false);
        _input.SetKey(Key.D, false);
        Frames(1);
        Assert.Equal(["up", "click"], stick.Events[^2..]);

        // When the window loses the focus, the keys are released without a click.
        _input.SetKey(Key.W, true);
        Frames(2);
        _input.ReleaseAll();
        Frames(1);
        Assert.Equal(["drag", "up"], stick.Events[^2..]);

        // The system releases the buttons of a lost gamepad first.
        _input.SetSticks(Vector2.UnitX, Vector2.Zero);
        Frames(2);
        _input.SetSticks(Vector2.Zero, Vector2.Zero);
        // A stick that returns to zero would count as let go and click. The release in the same
        // frame has to turn that into an up without a click.
        _input.ReleaseGamepad();
        Frames(1);
        Assert.Equal(["drag", "up"], stick.Events[^2..]);
    }

    [Fact]
    public void AFingerThatRestsOnACurtainPlaysTheStickBelowItOnceThatIsGone()
    {
        // All three lie in the middle with the curtain in front, the button below it and the stick
        // at the bottom.
        var stick = AddRecorder("Stick", 200);
        var button = AddRecorder("Button", 100);
        var curtain = AddRecorder("Curtain", 400);
        _input.SetTouch(1, TouchPhase.Began, new Vector2(1101, 562));
        Frames(2);
        curtain.SceneObject.SetActive(false);
        Frames(2);
        // A finger that was already down does not press an ordinary element that appears under it.
        Assert.DoesNotContain("down", button.Events);

        button.SceneObject.SetActive(false);
        // Rest declares that the stick takes resting fingers, so it gets its down without a new
        // touch, and once despite two frames.
        stick.AddComponent<Rest>();
        Frames(2);
        Assert.Single(stick.Events, "down");
        _input.SetTouch(1, TouchPhase.Ended, new Vector2(1101, 562));
        Frames(2);
        Assert.Contains("up", stick.Events);
    }

    [Fact]
    public void NothingStaysHeldThatWentDownAsTheWindowLostTheKeyboard()
    {
        _input.SetKey(Key.W, true);
        _input.SetButton(MouseButton.Left, true);
        _input.SetTouch(3, TouchPhase.Began, Vector2.One);
        // The release comes before any frame has seen the presses, so they must not take effect in
        // a later one; the four frames would show it.
        _input.ReleaseAll();
        Frames(4);
        Assert.False(_input.IsHeld(Key.W) || _input.IsHeld(MouseButton.Left));
        Assert.True(_input.Touches.IsEmpty);
    }

    [Fact]
    public void AButtonThatIsHeldAsTheWindowLosesTheFocusIsNotClicked()
    {
        AddRecorder("One", 200);
        var other = AddRecorder("Other", 200);
        other.GetComponent<RectTransform>()!.AnchoredPosition = new Vector2(300, 0);
        _input.SetMousePosition(new Vector2(1101, 562));
        // A whole click on One comes before the press on Other, so that press is still waiting
        // when everything is released. It must then end without a click.
        _input.SetButton(MouseButton.Left, true);
        _input.SetButton(MouseButton.Left, false);
        _input.SetMousePosition(new Vector2(1401, 562));
        _input.SetButton(MouseButton.Left, true);
        _input.ReleaseAll();
        Frames(4);
        Assert.DoesNotContain("click", other.Events);
    }

    [Fact]
    public void WhoeverTouchesTheScreenStillLetsGoOfTheMouse()
    {
        var button = AddRecorder("Button", 200);
        _input.SetMousePosition(new Vector2(1101, 562));
        _input.SetButton(MouseButton.Left, true);
        Frames(1);
        // The mouse button goes up in the same frame in which a finger lands far away. The finger
        // must not hide the release from the pressed button.
        _input.SetButton(MouseButton.Left, false);
        _input.SetTouch(0, TouchPhase.Began, Vector2.One);
        Frames(1);
        Assert.Equal(["up", "click"], button.Events[^2..]);
    }

    [Fact]
    public void ClicksAtTwoPlacesInALongFrameBothMeetTheirElement()
    {
        var (one, other) = (AddRecorder("One", 200), AddRecorder("Other", 200));
        other.GetComponent<RectTransform>()!.AnchoredPosition = new Vector2(300, 0);
        // Both clicks arrive before one frame, so each must keep the position at which it was
        // made, or both would land at x = 1401.
        foreach (var x in new[] { 1101, 1401 })
        {
            _input.SetMousePosition(new Vector2(x, 562));
            _input.SetButton(MouseButton.Left, true);
            _input.SetButton(MouseButton.Left, false);
        }

        Frames(3);
        Assert.Equal((1, 1), (one.Events.Count(static call => call == "click"), other.Events.Count(static call => call == "click")));
    }

    [Theory]
    [InlineData(MouseButton.Left, 2)]
    [InlineData(MouseButton.Right, 0)]
    [InlineData(MouseButton.Middle, 0)]
    public void OnlyTheLeftMouseButtonClicksAndInALongFrameMoreThanOnce(MouseButton mouseButton, int clicks)
    {
        var button = AddRecorder("Button", 200);
        _input.SetMousePosition(new Vector2(1101, 562));
        // Two full clicks within one frame count as two with the left button.
        foreach (var isDown in new[] { true, false, true, false })
            _input.SetButton(mouseButton, isDown);

        Frames(2);
        Assert.Equal(clicks, button.Events.Count(static call => call == "click"));
    }

    [Fact]
    public void AKeyTappedWithinAFramePressesItsControl()
    {
        var control = AddRecorder("Control", 200);
        var binding = control.AddComponent<ControlBinding>();
        ContentTypes.Of(typeof(ControlBinding))!.FindField("source")!.Set(binding, ControlSource.Button);
        ContentTypes.Of(typeof(ControlBinding))!.FindField("key")!.Set(binding, Key.F);
        Frames(1);

        _input.SetKey(Key.F, true);
        _input.SetKey(Key.F, false);
        // The key is up again before a frame runs, so the press and the release are spread over
        // the following frames instead of cancelling out.
        Frames(3);
        Assert.Equal("down", control.Events[0]);
        Assert.Equal(["up", "click"], control.Events[^2..]);
    }

    [Fact]
    public void TheKeyThatStandsForAClickReachesNothingBehindADialog()
    {
        var clicks = new List<string>();
        AddButton("Door", _canvas);
        // Makes Door the button clicked last, which is the one the key could repeat.
        Tap(1101, 562);
        var dialog = RectTransform.Create("Dialog").AddComponent<Canvas>();
        dialog.Camera!.Depth = 1;
        var shade = RectTransform.Create("Shade", dialog.Transform).AddComponent<Image>();
        shade.RectTransform.SizeDelta = new Vector2(1000);
        Frames(1);
        // The shade of the dialog covers Door and the dialog has no button yet, so Enter and the
        // gamepad button find nothing to click.
        Strike(Key.Enter);
        _input.SetButton(GamepadButton.South, true);
        Frames(2);
        Assert.Equal(["Door"], clicks);

        // The main button of the front canvas is what the key stands for; the wait keeps the
        // strike from counting as a repeat of the one before.
        AddButton("Answer", dialog.Transform).IsMain = true;
        Frames(DoubleClickFrames);
        Strike(Key.Enter);
        Assert.Equal(["Door", "Answer"], clicks);

        // A second press right after the first one is not meant for the next dialog.
        AddButton("Next", dialog.Transform).IsMain = true;
        Frames(1);
        Strike(Key.Enter);
        Assert.Equal(["Door", "Answer"], clicks);

        // What was clicked last is in reach again, but has had its click.
        dialog.SceneObject.Destroy();
        // With the dialog gone and the pause over, neither cover nor haste keeps the key from
        // Door, just the fact that it was clicked already.
        Frames(DoubleClickFrames);
        Strike(Key.Enter);
        Assert.Equal(["Door", "Answer"], clicks);

        Button AddButton(string name, Transform parent)
        {
            var button = RectTransform.Create(name, parent).AddComponent<Image>().AddComponent<Button>();
            button.OnClick.Add(() => clicks.Add(name));
            return button;
        }

        // Presses and lets go before a frame runs, then gives the click two frames to arrive.
        void Strike(Key key)
        {
            _input.SetKey(key, true);
            _input.SetKey(key, false);
            Frames(2);
        }
    }

    [Fact]
    public void TheSecondHalfOfADoubleClickPressesNothingThatTheFirstHalfHasUncovered()
    {
        var behind = AddRecorder("Behind", 400);
        var answer = RectTransform.Create("Answer", _canvas).AddComponent<Image>().AddComponent<Button>();
        // The first click hides the button, so the second tap finds Behind at the same place.
        answer.OnClick.Add(() => answer.SceneObject.SetActive(false));
        Tap(1101, 562);
        Tap(1101, 562);
        Assert.DoesNotContain("click", behind.Events);

        // Another place, and a later click, are meant for what is there.
        Tap(1101 + 150, 562);
        // x = 1251 is away from the earlier taps, so it clicks at once without a pause.
        Assert.Single(behind.Events, "click");
        answer.SceneObject.SetActive(true);
        Tap(1101, 562);
        Frames(DoubleClickFrames);
        Tap(1101, 562);
        // The tap on Answer hides it again; after 18 frames the next one at that place is a click
        // of its own and makes two.
        Assert.Equal(2, behind.Events.Count(static name => name == "click"));
    }

    [Fact]
    public void WhoeverTapsOnPressesNothingNewAtTheSamePlaceBeforeAPause()
    {
        var (events, button) = (Runtime.Get<EventSystem>(), AddRecorder("Button", 400));
        Tap(1101, 562);
        // From here on, a tap at the same place counts after a longer pause than that of a double
        // click, and each tap in between starts the wait again.
        events.CalmFingers();
        for (var tap = 0; tap < 5; tap++)
        {
            // At first, the next screen still appears.
            events.Enabled = tap > 1;
            // With the three frames in Tap, the taps are 21 frames apart: more than a double click
            // needs, but still too few here.
            Frames(DoubleClickFrames);
            Tap(1101, 562);
        }

        Assert.Single(button.Events, "click");
        Tap(1101 + 150, 562);
        // Another place is free at once, although the fingers were calmed.
        Assert.Equal(2, button.Events.Count(static name => name == "click"));
        events.CalmFingers();
        // A pause of 25 frames is long enough for the same place to count again.
        Frames(25);
        Tap(1101 + 150, 562);
        Assert.Equal(3, button.Events.Count(static name => name == "click"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PlayersWhoClickAgainAndAgainWhileTheGameHangsDoNotClickWhatComesNext(bool isMouse)
    {
        var clicks = 0;
        for (var i = 0; i < 4; i++)
        {
            var button = RectTransform.Create("Button", _canvas).AddComponent<Image>().AddComponent<Button>();
            button.OnClick.Add(() => clicks++);
            // The click uncovers the next button of the stack, which the following clicks of an
            // impatient player would hit.
            button.OnClick.Add(() => button.SceneObject.SetActive(false));
        }

        var place = new Vector2(1101, 562);
        _input.SetMousePosition(place);
        // Twelve changes make six clicks at one place, all before the first frame, as if the game
        // had hung.
        for (var i = 0; i < 12; i++)
        {
            if (isMouse)
                _input.SetButton(MouseButton.Left, i % 2 == 0);
            else
                _input.SetTouch(1, i % 2 == 0 ? TouchPhase.Began : TouchPhase.Ended, place);
        }

        // One frame of two seconds stands for the hang; the short ones after it give late clicks
        // the time to show up.
        Runtime.Frame(2);
        for (var i = 0; i < 20; i++)
            Runtime.Frame(0.1);

        Assert.Equal(1, clicks);
    }

    [Fact]
    public void WhatSticksOutOfAButtonBelongsToIt()
    {
        var clicks = 0;
        var button = RectTransform.Create("Button", _canvas).AddComponent<Image>().AddComponent<Button>();
        button.OnClick.Add(() => clicks++);
        var badge = RectTransform.Create("Badge", button.RectTransform).AddComponent<Panel>();
        (badge.Look, badge.RaycastTarget) = (new PanelLook(), false);
        (badge.RectTransform.AnchoredPosition, badge.RectTransform.SizeDelta) = (new Vector2(50, 0), new Vector2(60));
        Frames(1);

        Tap(1101 + 75, 562);
        Assert.Equal(1, clicks);
        // Nothing sticks out on the left, so the same distance misses there.
        Tap(1101 - 75, 562);
        Assert.Equal(1, clicks);

        badge.AddComponent<CanvasGroup>().Alpha = 0;
        Frames(DoubleClickFrames);
        Tap(1101 + 75, 562);
        // A badge that is fully transparent no longer extends its button; the pause before rules
        // out a double click as the reason.
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// Small reaches from -12 to 12 and Neighbour from 28 to 52. At 18 the finger is 6 from Small
    /// and 10 from Neighbour; at 26 it is 14 and 2, so the nearer one wins. At -30 it is 18 from
    /// Small, too far, and Card is clicked.
    /// </summary>
    [Theory]
    [InlineData(18, "Small")]
    [InlineData(26, "Neighbour")]
    [InlineData(-30, "Card")]
    public void AFingerHitsButtonsThatAreSmallerThanItselfAlsoIfItRolls(float x, string clicked)
    {
        const float roll = 7;
        var clicks = new List<string>();
        var card = AddButton("Card", 400, 0, _canvas);
        AddButton("Small", 24, 0, card);
        AddButton("Neighbour", 24, 40, card);
        Frames(1);

        Touch(TouchPhase.Began, 1101 + x, 562);
        // The place of the press decides: a finger that goes down at 18 lifts at 25, nearer to
        // Neighbour, and still clicks Small.
        Touch(TouchPhase.Ended, 1101 + x + roll, 562);
        Assert.Equal([clicked], clicks);

        RectTransform AddButton(string name, float size, float at, RectTransform parent)
        {
            var button = RectTransform.Create(name, parent).AddComponent<Image>().AddComponent<Button>();
            (button.RectTransform.AnchoredPosition, button.RectTransform.SizeDelta) = (new Vector2(at, 0), new Vector2(size));
            button.OnClick.Add(() => clicks.Add(name));
            return button.RectTransform;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AButtonThatShrinksUnderAPressIsClickedAtItsEdge(bool isMouse)
    {
        var clicks = 0;
        var button = RectTransform.Create("Button", _canvas).AddComponent<Image>().AddComponent<Button>();
        button.RectTransform.SizeDelta = new Vector2(200);
        button.AddComponent<Bounce>();
        button.OnClick.Add(() => clicks++);
        Frames(1);

        // The edge lies at 100, so a press at 98 is just inside, and falls outside as soon as the
        // button shrinks by more than two percent.
        var edge = new Vector2(1101 + 98, 562);
        _input.SetMousePosition(edge);
        foreach (var isDown in new[] { true, false })
        {
            if (isMouse)
                _input.SetButton(MouseButton.Left, isDown);
            else
                _input.SetTouch(1, isDown ? TouchPhase.Began : TouchPhase.Ended, edge);

            // Leaves the button time to shrink before the release comes.
            Frames(8);
        }

        Assert.Equal(1, clicks);
    }

    [Fact]
    public void AButtonGrowsUnderTheMouseAndNothingElse()
    {
        var button = RectTransform.Create("Button", _canvas).AddComponent<Image>().AddComponent<Button>();
        button.RectTransform.SizeDelta = new Vector2(200);
        button.AddComponent<Bounce>();
        Frames(1);

        var middle = new Vector2(1101, 562);
        Assert.True(ScaleAfter(() => _input.SetMousePosition(middle)) > 1.02f);
        button.Interactable = false;
        Assert.Equal(1, ScaleAfter(() => { }));
        button.Interactable = true;
        Assert.True(ScaleAfter(() => { }) > 1.02f);

        // Another animation leaves the button smaller while the mouse is still there.
        button.RectTransform.TweenScale(0.5f, 0.5f);
        // The growth under the mouse is relative to the size that the other animation sets, so it
        // ends slightly above 0.5, and at exactly 0.5 once the mouse leaves.
        Assert.InRange(ScaleAfter(() => { }), 0.51f, 0.55f);
        Assert.Equal(0.5f, ScaleAfter(() => _input.SetMousePosition(Vector2.Zero)));
        button.RectTransform.TweenScale(1, 0.1f);
        Frames(60);

        // A finger that rests on the screen does not hover, and takes the mouse's place.
        Assert.True(ScaleAfter(() => _input.SetMousePosition(middle)) > 1.02f);
        Assert.Equal(1, ScaleAfter(() => _input.SetTouch(1, TouchPhase.Began, Vector2.Zero)));
        Assert.Equal(1, ScaleAfter(() => _input.SetTouch(1, TouchPhase.Moved, middle)));

        // A relative animation that begins while the button is larger does not make it larger for good.
        _input.SetTouch(1, TouchPhase.Ended, middle);
        // After the finger is lifted, the mouse has to move to count as the pointer again, hence
        // the shift by one pixel.
        Assert.True(ScaleAfter(() => _input.SetMousePosition(middle + Vector2.One)) > 1.02f);
        button.RectTransform.PunchScale(new Vector3(0.3f), 0.5f);
        Frames(60);
        // The punch began on the enlarged button; its end must not take that size for the normal
        // one.
        Assert.Equal(1, ScaleAfter(() => _input.SetMousePosition(Vector2.Zero)));

        // Makes the change, lets 60 frames pass so that animations end, and returns the scale.
        float ScaleAfter(Action change)
        {
            change();
            Frames(60);
            return button.RectTransform.LocalScale.X;
        }
    }

    [Fact]
    public void TheMouseGrowsTheButtonWhereItReleasesAPressThatBeganElsewhere()
    {
        // The buttons reach from -300 to -100 and from 100 to 300, so 0 lies in the gap between
        // them.
        var buttons = new[] { -200, 200 }.Select(x =>
        {
            var button = RectTransform.Create("Button", _canvas).AddComponent<Image>().AddComponent<Button>();
            (button.RectTransform.AnchoredPosition, button.RectTransform.SizeDelta) = (new Vector2(x, 0), new Vector2(200));
            button.AddComponent<Bounce>();
            return button;
        }).ToArray();
        Frames(1);

        PointAt(-200, isDown: false, [true, false]);
        PointAt(-200, isDown: true, [false, false]);
        PointAt(200, isDown: true, [false, false]);
        // While the mouse button is held, neither is larger; the release lets the one under the
        // pointer grow, though the press began on the other.
        PointAt(200, isDown: false, [false, true]);

        // A pointer that leaves a pressed button, and comes back to release it there, still points at it.
        PointAt(200, isDown: true, [false, false]);
        PointAt(0, isDown: true, [false, false]);
        PointAt(200, isDown: true, [false, false]);
        PointAt(200, isDown: false, [false, true]);

        // Moves the mouse and sets its button before the same frame, waits for the animations, and
        // compares both buttons from left to right.
        void PointAt(float x, bool isDown, bool[] areLarger)
        {
            _input.SetMousePosition(new Vector2(1101 + x, 562));
            _input.SetButton(MouseButton.Left, isDown);
            Frames(60);
            Assert.Equal(areLarger, buttons.Select(static button => button.RectTransform.LocalScale.X > 1.02f));
        }
    }

    /// <summary>A card of a list scrolls away while the mouse rests where it has just appeared.</summary>
    [Fact]
    public void AButtonThatDisappearsUnderTheMouseHasItsSizeAfterwards()
    {
        var button = RectTransform.Create("Button", _canvas).AddComponent<Image>().AddComponent<Button>();
        var bounce = button.AddComponent<Bounce>();
        button.RectTransform.LocalScale = new Vector3(0.5f);
        button.RectTransform.TweenScale(1, 0.1f);
        Frames(3);
        // Starts the hover while the button is still growing from 0.5 to 1, so two animations of
        // its scale overlap.
        bounce.SetHovered(true);
        Patience.Until(() => button.RectTransform.LocalScale.X >= 1, () => Frames(1));

        button.SceneObject.SetActive(false);
        // Deactivation ends the hover at once: the scale is exactly 1, without the growth and
        // without a frame to animate back.
        Assert.Equal(1, button.RectTransform.LocalScale.X);
    }

    /// <summary>
    /// Goes down and up at one place before a frame runs, then leaves three frames for the events
    /// to arrive.
    /// </summary>
    private void Tap(float x, float y)
    {
        _input.SetTouch(1, TouchPhase.Began, new Vector2(x, y));
        _input.SetTouch(1, TouchPhase.Ended, new Vector2(x, y));
        Frames(3);
    }

    /// <summary>
    /// Plays one phase of the same finger per frame, for gestures whose states in between are
    /// checked.
    /// </summary>
    private void Touch(TouchPhase phase, float x, float y)
    {
        _input.SetTouch(1, phase, new Vector2(x, y));
        Frames(1);
    }

    /// <summary>
    /// Creates a square in the middle of its parent, with an image that pointers can hit and a
    /// recorder for what they do.
    /// </summary>
    private EventRecorder AddRecorder(string name, float size, RectTransform? parent = null)
    {
        var rect = RectTransform.Create(name, parent.Exists() ? parent : _canvas);
        rect.SizeDelta = new Vector2(size);
        return rect.AddComponent<Image>().AddComponent<EventRecorder>();
    }

    private sealed class Rest : Behaviour, IRestingFingerHandler
    {
        public bool TakesRestingFingers => true;
    }
}
