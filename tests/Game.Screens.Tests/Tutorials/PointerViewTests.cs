/*
 * Checks where the tutorial pointer stands and which picture it shows. Two positions matter: the
 * pointer's own transform follows a target, while its "images" element carries the arrow's
 * distance or the progress of a drag. The constructor puts the pointer under a canvas, whose
 * rectangle gives the tests their edges. Positions are updated as time passes, so tests move a
 * target or send input, wait briefly and then look.
 */
using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Match.WorldHud;
using Game.Screens.Tutorials;

namespace Game.Screens.Tests.Tutorials;

public sealed class PointerViewTests : ScreenTest
{
    private readonly PointerView _pointer;
    private readonly RectTransform _images;

    public PointerViewTests()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        _pointer = Make<PointerView>();
        // Without keeping the world pose, the pointer takes on the canvas's coordinates, in which
        // the targets are placed as well.
        _pointer.SceneObject.SetParent(canvas.SceneObject, keepWorldPose: false);
        _images = Find<RectTransform>("images");
    }

    /// <summary>
    /// The arrow stands 100 units away on the side opposite to its direction, shifted by the
    /// offset. In the last row the offset has length 50 and the expected shift is weighted by each
    /// component's share of it: 30 * 0.6 = 18, and 40 * 0.8 - 100 = -68.
    /// </summary>
    [Theory]
    [InlineData(PointerDirection.Top, 0, 0, 0, -100)]
    [InlineData(PointerDirection.Left, 0, 0, 100, 0)]
    [InlineData(PointerDirection.Right, 50, 0, -50, 0)]
    [InlineData(PointerDirection.Top, 30, 40, 18, -68)]
    public void An_arrow_stands_before_what_it_points_at(PointerDirection direction, float offsetX, float offsetY, float x, float y)
    {
        _pointer.AnimateArrowMove(new PointerMotion(100, direction) { Offset = new Vector2(offsetX, offsetY) });
        Assert.Equal(new Vector2(x, y), Vector2.Round(_images.AnchoredPosition));
    }

    /// <summary>An arrow over a button would seem to point at the button, and one beyond the edge would be invisible.</summary>
    [Fact]
    public void Arrows_to_what_lies_behind_the_controls_or_at_the_edge_stay_where_they_are_understood()
    {
        var target = RectTransform.Create("Target");
        target.SceneObject.SetParent(_pointer.Transform.Parent!.SceneObject, keepWorldPose: false);
        var screen = ((RectTransform)_pointer.Transform.Parent!).Rect;
        _pointer.AnimateArrowMove(new PointerMotion(100, PointerDirection.Bottom));
        _pointer.FollowUIPosition(target);

        // The target lies 200 from the right edge and 250 above the bottom, among the controls.
        // The pointer has to stop at least 600 from that edge and report that it is not at its
        // target.
        target.AnchoredPosition = new Vector2(screen.Max.X - 200, screen.Min.Y + 250);
        Wait(0.1);
        Assert.InRange(_pointer.RectTransform.LocalPosition.X, screen.Min.X, screen.Max.X - 600);
        Assert.False(_pointer.IsTargetInSight);

        target.AnchoredPosition = new Vector2(0, screen.Max.Y - 220);
        Wait(0.1);
        // An arrow that points down normally stands at +100, above its target. This close to the
        // upper edge it changes to the other side, and the target still counts as in sight.
        Assert.Equal(-100, _images.AnchoredPosition.Y);
        Assert.True(_pointer.IsTargetInSight);
    }

    /// <summary>The panel lies in the upper left corner.</summary>
    [Theory]
    [InlineData(-0.3f, 0.2f, false, 0)]
    [InlineData(-0.3f, 0.04f, true, -100)]
    [InlineData(0.1f, 0.1f, true, 100)]
    public void No_arrow_lies_on_what_the_player_reads(float x, float y, bool isInSight, float arrow)
    {
        // The rectangle is in shares of the screen, counted from the lower left corner: 0 to 0.33
        // across and 0.6 to 1 upwards.
        Runtime.Get<PictureCover>().Set([new Rect(0, 0.6f, 0.33f, 0.4f)]);
        var target = RectTransform.Create("Target");
        target.SceneObject.SetParent(_pointer.Transform.Parent!.SceneObject, keepWorldPose: false);
        var screen = ((RectTransform)_pointer.Transform.Parent!).Rect;
        _pointer.AnimateArrowMove(new PointerMotion(100, PointerDirection.Bottom));
        _pointer.FollowUIPosition(target);
        // Targets are placed from the centre, so 0.5 is added to compare them with the panel. The
        // first row lands at (0.2, 0.7), inside it. The second, at (0.2, 0.54), is just below,
        // where an arrow above the target would cover the panel, so it turns to -100. The third,
        // at (0.6, 0.6), is clear of it and keeps +100.
        target.AnchoredPosition = screen.Size * new Vector2(x, y);
        Wait(0.1);
        Assert.Equal((isInSight, arrow), (_pointer.IsTargetInSight, _images.AnchoredPosition.Y));
        // Only a target under the panel moves the pointer away, to the right of the panel's edge.
        Assert.True(isInSight || _pointer.RectTransform.LocalPosition.X > screen.Min.X + 0.33f * screen.Width);
    }

    [Fact]
    public void A_new_drag_begins_where_the_last_one_did()
    {
        var drag = new PointerMotion(200, PointerDirection.Right) { Duration = 1 };
        _pointer.AnimateDragMove(drag);
        Wait(0.5);
        // Half of a one second drag over 200 units is about 100; the range allows for the length
        // of a frame.
        Assert.InRange(_images.AnchoredPosition.X, 90, 110);
        _pointer.AnimateDragMove(drag with { LeftHand = false });
        // There is no wait before this check: the new drag must start from zero at once and not
        // carry on from the middle of the old one.
        Assert.Equal(0, _images.AnchoredPosition.X);
        Assert.Equal((false, true), (Shows("leftHand"), Shows("rightHand")));
        // One and a half durations end halfway through the second pass, which shows that the drag
        // repeats.
        Wait(1.5);
        Assert.InRange(_images.AnchoredPosition.X, 90, 110);
    }

    /// <summary>On some gamepads, the left shoulder button is an L, like the stick: only its picture tells them apart.</summary>
    [Fact]
    public void Who_takes_another_device_sees_how_to_walk_with_it()
    {
        var input = Runtime.Get<InputState>();
        var stick = Runtime.Get<AssetDatabase>().Load<SceneObject>("Stick.move")!.Instantiate().GetComponent<ControlBinding>()!;
        // The callback runs again whenever the player changes device, so it has to choose the
        // picture from the current input state each time.
        _pointer.Explain(() =>
        {
            if (input.IsTouchUsed)
                _pointer.AnimateDragMove(new PointerMotion(100, PointerDirection.Top));
            else
                _pointer.AnimateKeys(stick, default);
        });
        Assert.True(Shows("walkKeys"));
        // Both keyboard and gamepad take the AnimateKeys branch; the picture differs because the
        // binding shows the device in use.
        input.SetButton(GamepadButton.West, isDown: true);
        Wait(0.1);
        Assert.Equal((false, true), (Shows("walkKeys"), Shows("walkStick")));
        input.SetTouch(1, TouchPhase.Began, Vector2.One);
        Wait(0.1);
        Assert.Equal((false, true), (Shows("walkStick"), Shows("leftHand")));

        _pointer.Hide();
        // After Hide, a change of device must not run the old explanation again and bring the
        // pointer back.
        input.SetKey(Key.W, isDown: true);
        Wait(0.1);
        Assert.False(_pointer.IsShown);
    }

    [Fact]
    public void Who_points_at_something_follows_it_and_hides_when_it_is_gone()
    {
        var target = RectTransform.Create("Target");
        target.SceneObject.SetParent(_pointer.Transform.Parent!.SceneObject, keepWorldPose: false);
        _pointer.FollowUIPosition(target);
        // The target moves only after the pointer began to follow it, so a position copied once
        // would fail here.
        target.AnchoredPosition = new Vector2(300, -200);
        Wait(0.1);
        Assert.Equal(new Vector2(300, -200), Vector2.Round(_pointer.RectTransform.AnchoredPosition));

        target.SceneObject.Destroy();
        Wait(0.1);
        Assert.False(_pointer.IsShown);
        // Hiding is not enough: the pointer must also notice the destroyed target without logging
        // an error.
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }
}
