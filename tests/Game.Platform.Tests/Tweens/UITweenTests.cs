/*
 * Checks tween actions: their timing and events, what they do to an element, and their use in a
 * timeline. A UITween_Action keeps the time and raises events, while a UITween_ActionExecution
 * applies its effect to one scene object; a player component or a timeline can do the driving
 * instead. Most tests use Grow as the effect, whose scale shows the progress directly, and Listen
 * to note events in _events. Frames must run before an action is updated, since they move the time
 * on.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Ui;
using Game.Platform.Tweens;

namespace Game.Platform.Tests.Tweens;

public sealed class UITweenTests : RuntimeTest
{
    private readonly RectTransform _element;
    private readonly List<string> _events = [];

    public UITweenTests() => _element = RectTransform.Create("Element");

    [Fact]
    public void An_action_waits_runs_and_ends()
    {
        var action = Listen(new UITween_Action { Delay = 0.15f, Duration = 0.2f, Effect = Grow() });
        var execution = new UITween_ActionExecution(_element.SceneObject);
        action.Play();
        var scales = new List<float>();
        for (var i = 0; i < 6; i++)
        {
            Frames(1, 0.1);
            execution.UpdateAction(action);
            scales.Add(MathF.Round(_element.LocalScale.X, 2));
        }

        // After 0.1 s the delay still runs. It ends in the frame at 0.2 s, where the action begins
        // at 0 without the surplus 0.05 s, so 1.5 and 2 follow at 0.3 and 0.4 s.
        Assert.Equal([1, 1, 1.5f, 2, 2, 2], scales);
        // The start is told before the delay is over, and an action that ends by itself raises no
        // "stop".
        Assert.Equal(["start", "delay", "finish"], _events);
        Assert.False(action.IsPlaying);

        // An action that has ended starts from its beginning again; a paused one would continue.
        action.Play();
        Assert.Equal(0, action.ActionTime);
    }

    [Fact]
    public void All_actions_of_an_element_can_start_before_it_shows()
    {
        ((UITween_ActionPlayer?)null).PlayActionsSafe();
        // Hidden before the player is added, so the call to play comes while the element is
        // inactive and must take effect once it shows.
        _element.SceneObject.SetActive(false);
        var player = _element.AddComponent<UITween_ActionPlayer>();
        player.Actions.Add(new UITween_Action { Duration = 0.2f, Effect = Grow() });
        player.PlayActionsSafe();
        _element.SceneObject.SetActive(true);
        // 0.3 s is more than the duration, so the scale has reached its end at 2.
        Frames(3, 0.1);
        Assert.Equal(2, _element.LocalScale.X, 0.01f);
    }

    /// <summary>
    /// Five frames make 0.5 s for a duration of 0.2 s. A loop finishes at 0.2 and 0.4 s and is then
    /// halfway through its third pass. Without a loop there is one finish, and Reset decides
    /// whether the progress goes back to 0 or stays at 1.
    /// </summary>
    [Theory]
    [InlineData(true, false, "finish finish", true, 0.5f)]
    [InlineData(false, true, "finish", false, 0)]
    [InlineData(false, false, "finish", false, 1)]
    public void Passes_end_as_the_action_says(bool loop, bool reset, string finishes, bool plays, float progress)
    {
        var action = Listen(new UITween_Action { Duration = 0.2f, Loop = loop, Reset = reset, Effect = Grow() });
        action.Play();
        // Drops what Play itself has raised, so only events of the passes are compared.
        _events.Clear();
        for (var i = 0; i < 5; i++)
        {
            Frames(1, 0.1);
            action.Update();
        }

        Assert.Equal((finishes, plays), (string.Join(' ', _events), action.IsPlaying));
        // ActionTime is a share of the duration from 0 to 1, not seconds.
        Assert.Equal(progress, action.ActionTime, 0.001f);
    }

    [Fact]
    public void An_element_comes_in_from_outside_of_the_canvas()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        // In world mode, with a scale of one, a canvas unit equals a world unit, so the position
        // below can be worked out by hand.
        canvas.Mode = CanvasMode.World;
        (canvas.RectTransform.SizeDelta, canvas.RectTransform.LocalScale) = (new Vector2(1000, 500), Vector3.One);
        _element.SetParent(canvas.RectTransform, keepWorldPose: false);
        _element.SizeDelta = new Vector2(200, 100);
        var action = new UITween_Action { Duration = 1, Effect = new UITween_Effect { Swipe = true, SwipeFrom = SwipeFrom.Left, SwipeCurve = new MinMaxCurve(1, AnimationCurve.Linear(0, 0, 1, 1)) } };
        new UITween_ActionExecution(_element.SceneObject).SetFirstFrame(action);
        // Half the canvas's width of 1000 plus the element's whole width of 200, to the left of
        // the centre.
        Assert.Equal(-700, _element.Position.X, 0.01f);
    }

    [Fact]
    public void Colours_and_turns_start_from_what_is_at_rest()
    {
        var image = _element.AddComponent<Image>();
        image.Color = new Color(1, 0, 0);
        var action = new UITween_Action
        {
            Duration = 1,
            Revert = true,
            Effect = new UITween_Effect
            {
                Recolor = true,
                RecolorBlend = BlendMode.Mix,
                RecolorGradient = new Color(0, 0, 1),
                Rotate = true,
                XYZRotation = true,
                EulerAngles = new Vector3(0, 0, 90),
                RotationCurve_Y = 1,
            },
        };
        // Made after the image has turned red, because that colour and the unturned pose are what
        // ResetToRest has to bring back.
        var execution = new UITween_ActionExecution(_element.SceneObject);
        execution.SetFirstFrame(action);
        // Gradient and curve are constant, so the first frame shows full blue and the whole 90
        // degrees even though the action is reverted.
        Assert.Equal(new Color(0, 0, 1), image.Color);
        Assert.Equal(90, _element.LocalEulerAngles.Z, 0.01f);
        execution.ResetToRest();
        Assert.Equal((new Color(1, 0, 0), Vector3.Zero), (image.Color, _element.LocalEulerAngles));
    }

    [Fact]
    public void What_a_menu_chooses_changes_no_draw_of_the_match()
    {
        Runtime.Random = new RandomSource(5);
        // A second source with the same seed tells the match's first draw without using it up.
        var expected = new RandomSource(5).Next(1000);
        var action = new UITween_Action { Name = "jump", Duration = 1 };
        action.Play();
        // One playing of an action keeps its random value, however often it is asked for.
        Assert.Equal(action.GetNormalizedRandom(), action.GetNormalizedRandom());
        // Would differ if playing the action had taken even one number from the match's source.
        Assert.Equal(expected, Runtime.Random.Next(1000));
    }

    [Fact]
    public void Between_the_clips_of_a_timeline_an_element_is_at_rest()
    {
        _element.AddComponent<UITween_ActionClipObject>();
        var timeline = new Timeline { Duration = 4 };
        timeline.Tracks.Add(new UITween_ActionTrack
        {
            Binding = "element",
            Clips =
            {
                new UITween_ActionClip { Start = 0, Duration = 1, Action = new UITween_Action { Duration = 1, Effect = Grow() } },
                new UITween_ActionClip { Start = 2, Duration = 1, LastFrameClip = true, Action = new UITween_Action { Duration = 1, Effect = Grow() } },
            },
        });
        var director = new SceneObject("Director").AddComponent<TimelineDirector>();
        // The name has to equal the track's Binding, which is how the track finds its element.
        director.Bind("element", _element);
        director.Timeline = timeline;
        director.Play();
        // 0.5 s is the middle of the first clip. 1.5 and 3.5 s lie in no clip, so the scale is
        // back at 1. At 2.2 s the second clip has barely begun, but LastFrameClip shows its end,
        // 2.
        Assert.Equal([1.5f, 1, 2, 1], new[] { 0.5f, 1.5f, 2.2f, 3.5f }.Select(time =>
        {
            // The time is set by hand and evaluated at once, without frames, so each value depends
            // on the given time alone.
            director.Time = time;
            director.Evaluate();
            return MathF.Round(_element.LocalScale.X, 2);
        }));
    }

    /// <summary>
    /// The scale in x is 1 plus the progress, which lets a test read 1.5 as halfway.
    /// </summary>
    private static UITween_Effect Grow() => new() { Scale = true, ScaleCurve_X = new MinMaxCurve(1, AnimationCurve.Linear(0, 1, 1, 2)) };

    private UITween_Action Listen(UITween_Action action)
    {
        action.OnStart.Add(() => _events.Add("start"));
        action.OnDelay.Add(() => _events.Add("delay"));
        action.OnStop.Add(() => _events.Add("stop"));
        action.OnClipFinish.Add(() => _events.Add("finish"));
        return action;
    }
}
