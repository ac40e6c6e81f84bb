/*
 * Sends touches to draggable elements, to an observer of clicks and drags, and to the drag input
 * of the scene itself, and checks how they tell taps, drags and gliding apart. The constructor
 * prepares a screen of fixed size, a canvas and one finger, which the tests share as a base.
 * Frames must run after elements are created and between movements, because input and inertia
 * advance with them. The last theory needs none of this and only maps directions to songs.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

public sealed class DragTests : RuntimeTest
{
    private readonly RectTransform _canvas;
    private readonly Finger _finger;

    public DragTests()
    {
        // The types of the screens' assembly are added here, before the tests create components
        // from it.
        ContentTypes.Include(typeof(MenuView).Assembly);
        Runtime.Get<Screen>().Resize(2202, 1125);
        _canvas = RectTransform.Create("Canvas").AddComponent<Canvas>().RectTransform;
        _finger = new Finger(Runtime);
    }

    [Fact]
    public void What_is_pushed_glides_on_and_stays_in_its_room()
    {
        var ball = RectTransform.Create("Ball", _canvas).AddComponent<TouchArea>().AddComponent<DraggableComponent>();
        ball.Setup(ball.RectTransform, _canvas);
        Frames(2);
        var started = 0;
        ball.OnStartDragging.Add(() => started++);
        _finger.Drag(ball, default, new Vector2(60, 0), new Vector2(120, 0));
        var pushed = ball.RectTransform.AnchoredPosition.X;
        // Two movements in one drag count as a single start.
        Assert.Equal((1, true), (started, pushed > 100));
        Frames(40);
        var glided = ball.RectTransform.AnchoredPosition.X;
        Assert.True(glided > pushed + 10);
        Frames(10);
        // Ten more frames must not move the ball, which shows that the glide has ended and is not
        // merely slow.
        Assert.Equal((glided, false), (ball.RectTransform.AnchoredPosition.X, ball.ShouldDoInertialMovement));

        // This push goes far past the room. The position stops at half the canvas width, measured
        // from the middle.
        ball.UpdateVelocityAndMove(new Vector2(5000, 0));
        Assert.Equal(_canvas.Size.X / 2, ball.RectTransform.AnchoredPosition.X, 1f);
    }

    [Fact]
    public void The_end_of_a_drag_is_no_tap()
    {
        var area = RectTransform.Create("Area", _canvas).AddComponent<TouchArea>();
        var observer = area.SceneObject.AddComponent<ScrollObserver>();
        var (taps, way) = (0, 0f);
        observer.OnClickCallback.Add(() => taps++);
        observer.OnDragCallback.Add(delta => way += delta.X);
        Frames(2);
        // The points are offsets from the element's centre and not steps: 30 and then 10 more make
        // 40. The whole way is reported, with nothing lost before the drag is recognised.
        _finger.Drag(area, default, new Vector2(30, 0), new Vector2(40, 0));
        Assert.Equal((0, 40, false), (taps, way, observer.IsDragging));
        _finger.Tap(area);
        Assert.Equal((1, 40), (taps, way));
    }

    [Fact]
    public void Fingers_over_the_scene_are_followed_and_those_on_elements_are_not()
    {
        var drag = new SceneObject("Drag").AddComponent<TouchDrag>();
        var (taps, ways) = (new List<Vector2>(), new List<float>());
        drag.TapHappened.Add(taps.Add);
        var button = RectTransform.Create("Button", _canvas).AddComponent<TouchArea>();
        Frames(2);
        _finger.Tap(button);
        Assert.False(drag.IsDragging);

        _finger.Touch(TouchPhase.Began, new Vector2(200, 200));
        _finger.Touch(TouchPhase.Ended, new Vector2(200, 200));
        // The list holds only this one tap, so the earlier one on the button was not passed on to
        // the scene.
        Assert.Equal([new Vector2(200, 200)], taps);

        _finger.Touch(TouchPhase.Began, new Vector2(200, 200));
        // The movement is written straight to the input state, so that exactly one frame lies
        // between it and the reading of InputDelta. Here 96 pixels give 0.4, or 240 pixels to one
        // unit.
        Runtime.Get<InputState>().SetTouch(1, TouchPhase.Moved, new Vector2(296, 200));
        Frames(1);
        Assert.Equal(0.4f, drag.Fingers[0].InputDelta.X, 0.001f);
        _finger.Touch(TouchPhase.Ended, new Vector2(296, 200));
        // The count stays at 1: a touch that has moved does not end as a tap.
        Assert.Equal((1, false), (taps.Count, drag.IsDragging));
    }

    /// <summary>
    /// The borders lie at 90, -30 and -150 degrees. Speed has the 120 degrees from -30 to 90, Heal
    /// those from -150 to -30, and Damage the rest across 180. The samples stay a degree or more
    /// away from the borders.
    /// </summary>
    [Theory]
    [InlineData(0, MusicAuraType.Speed)]
    [InlineData(89, MusicAuraType.Speed)]
    [InlineData(-31, MusicAuraType.Heal)]
    [InlineData(-149, MusicAuraType.Heal)]
    [InlineData(-151, MusicAuraType.Damage)]
    [InlineData(91, MusicAuraType.Damage)]
    public void Music_has_a_third_of_the_circle_for_each_kind(float degrees, MusicAuraType expected) =>
        Assert.Equal(expected, MusicAuraSpecialGameInputSystem.SongTowards(new Vector2(MathF.Cos(float.DegreesToRadians(degrees)), MathF.Sin(float.DegreesToRadians(degrees)))));
}
