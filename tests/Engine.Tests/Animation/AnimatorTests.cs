/*
 * Plays controllers on the small model of ModelFixture and reads the result from the X position of
 * its bones. Slide moves a bone evenly along X, so one number tells which clip played, how far and
 * with what weight. Tests that need exact times call Evaluate with seconds, while those about the
 * life of a component let the runtime run whole Frames. The nested component and state behaviours
 * record what the animator calls, or throw to see what it does then.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Rendering;
using static Engine.Tests.Animation.ModelFixture;

namespace Engine.Tests.Animation;

public sealed partial class AnimatorTests : RuntimeTest
{
    /// <summary>
    /// The hash covers the layer and the state, joined by a dot; other tests pass the name of the
    /// state alone.
    /// </summary>
    private static readonly int Base = Animator.HashOf("Base.Slide");

    /// <summary>
    /// The clip runs from 0 to 1 in one second, so the place is the start plus speed times seconds:
    /// 1 - 0.8 * 0.5 = 0.6. Without a time the state begins at 0. The last row starts at 2, past
    /// the end of a clip that does not loop, and stays at its last place, 1.
    /// </summary>
    [Theory]
    [InlineData(1, null, 0.25f, 0.25f)]
    [InlineData(1, 0.5f, 0.25f, 0.75f)]
    [InlineData(-0.8f, 1f, 0.5f, 0.6f)]
    [InlineData(0, 0.5f, 1, 0.5f)]
    [InlineData(1, 2f, 0.1f, 1)]
    public void AStatePlaysFromATimeAtASpeed(float speed, float? time, float seconds, float expected)
    {
        var state = State("Slide", Slide("Upper", 0, 1));
        // An index into the controller's Parameters, here that of Multiplier.
        state.SpeedParameter = 0;
        var animator = CreateModel(new AnimatorController
        {
            Parameters = [new AnimatorParameter("Multiplier", AnimatorParameterType.Float, 1)],
            Layers = [new AnimatorLayer("Base") { States = [State("Empty", null), state] }],
        });
        animator.SetFloat("Multiplier", speed);
        // Needed because a layer begins in its first state, which is Empty here.
        animator.Play(Base, time: time);
        animator.Evaluate(seconds);
        Assert.Equal(expected, animator.Place("Upper"), 1e-4f);
    }

    [Fact]
    public void TheWholePartOfTheTimeCountsLoopsAndPlayingAgainWithoutATimeDisturbsNothing()
    {
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [State("Slide", Slide("Upper", 0, 1, loops: true))] }] });
        animator.Evaluate(2.25f);
        // The state is already playing, so without a time it runs on; a restart would bring the
        // time back to 0 instead of 2.25, two loops and a quarter.
        animator.Play("Slide");
        animator.Evaluate(0);
        Assert.Equal(2.25f, animator.GetCurrentState(0).NormalizedTime, 1e-4f);
        Assert.Equal(0.25f, animator.Place("Upper"), 1e-3f);
        Assert.True(animator.GetCurrentState(0) is var state && state.IsName("Slide") && state.IsName("Base.Slide"));
    }

    /// <summary>The animals at home move for as long as the game stays open.</summary>
    [Fact]
    public void ALoopKeepsItsPaceAfterWeeks()
    {
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [State("Slide", Slide("Upper", 0, 1, loops: true))] }] });
        // Three weeks are 1,814,400 seconds. Neighbouring floats are 0.125 apart there, so adding
        // 1/60 to a float of that size would change nothing and the model would freeze. The
        // fifteen steps that follow must still add up to a quarter of a loop.
        animator.Evaluate(21 * 24 * 60 * 60);
        for (var i = 0; i < 15; i++)
            animator.Evaluate(1 / 60f);

        Assert.Equal(0.25f, animator.Place("Upper"), 1e-3f);
    }

    [Fact]
    public void ATriggerIsUsedOnceAndTheFadeMovesTheBoneSmoothly()
    {
        var there = State("There", Slide("Upper", 1, 1));
        var here = State("Here", Slide("Upper", 0, 0), new AnimatorTransition(there) { Conditions = [new AnimatorCondition(0, Comparison.NotEqual, 0)], Fade = 0.2f });
        // Set afterwards because the two states point at each other and one of them has to exist
        // first.
        there.Transitions = [new AnimatorTransition(here) { ExitTime = 0.5f, Fade = 0 }];
        var animator = CreateModel(new AnimatorController
        {
            Parameters = [new AnimatorParameter("Go", AnimatorParameterType.Trigger)],
            Layers = [new AnimatorLayer("Base") { States = [here, there] }],
        });
        animator.SetTrigger("Go");
        // No time passes, yet the condition is checked: the fade begins and uses up the trigger.
        animator.Evaluate(0);
        Assert.True(animator.IsInTransition(0));
        Assert.False(animator.GetBool("Go"));
        // Half of the 0.2 second fade, so the bone is halfway between 0 and 1.
        animator.Evaluate(0.1f);
        Assert.Equal(0.5f, animator.Place("Upper"), 1e-3f);
        // The fade is over after 0.25 seconds, and the old state must leave no trace: the place is
        // exactly 1.
        animator.Evaluate(0.15f);
        Assert.Equal(1, animator.Place("Upper"));
        // There has now played for 0.55 seconds, past its exit time of 0.5, and a fade of 0
        // switches at once.
        animator.Evaluate(0.3f);
        Assert.Equal(0, animator.Place("Upper"));
        // The trigger was used up by the first transition, so a whole second more does not start
        // it again.
        animator.Evaluate(1);
        Assert.Equal(0, animator.Place("Upper"));
    }

    [Fact]
    public void LayersOverrideWithinTheirMaskAddAndLeaveAloneWhatTheyDoNotMove()
    {
        // Both bones are at 1 in the base, so what the upper layers change can be told apart for
        // each bone.
        var both = new AnimationClip { Bones = [.. Slide("Upper", 1, 1).Bones, .. Slide("Lower", 1, 1).Bones] };
        var animator = CreateModel(new AnimatorController
        {
            Layers =
            [
                new AnimatorLayer("Base") { States = [State("Both", both)] },
                new AnimatorLayer("Top") { Mask = ["Lower"], States = [State("Three", new AnimationClip { Bones = [.. Slide("Upper", 3, 3).Bones, .. Slide("Lower", 3, 3).Bones] })] },
                new AnimatorLayer("More") { Mode = LayerMode.Additive, States = [State("One", Slide("Upper", 1, 1)), State("Empty", null)] },
            ],
        });
        animator.Evaluate(0);
        // Upper is 1 from the base plus 1 from the additive layer, as the mask keeps Top away from
        // it. Lower is overridden with 3.
        Assert.Equal((2, 3), (animator.Place("Upper"), animator.Place("Lower")));
        // At half weight Lower lies midway between the base and the override: 1 + (3 - 1) * 0.5 =
        // 2.
        animator.SetLayerWeight(animator.GetLayerIndex("Top"), 0.5f);
        // Only the third layer has a state of this name. It has no clip, so its addition to Upper
        // ends while the other layers play on.
        animator.Play("Empty");
        animator.Evaluate(0);
        Assert.Equal((1, 2), (animator.Place("Upper"), animator.Place("Lower")));
        Assert.Equal((0, 1, -1), (animator.GetClipCount(2), animator.GetClipCount(1), animator.GetLayerIndex("None")));
    }

    /// <summary>
    /// The clips hold still at 0, 0.5, 2 and -4, so the place is their weighted mean. X 0.75 lies
    /// midway between the points at 0.5 and 1: (0.5 + 2) / 2 = 1.25. X 5 is beyond the last point
    /// and gets its clip alone. The diagonal has the same distance to the clips of 2 and -4, which
    /// gives -1.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.25f, 0, 0.25f)]
    [InlineData(0.75f, 0, 1.25f)]
    [InlineData(5, 0, 2)]
    [InlineData(0, -1, -4)]
    [InlineData(0.7071f, -0.7071f, -1)]
    public void ABlendMixesTheNearestClips(float x, float y, float expected)
    {
        // Begins without a clip; the blend points are set below, and BlendX and BlendY are indices
        // into the controller's Parameters.
        var state = State("Blend", null);
        (state.BlendX, state.BlendY) = (0, 1);
        state.Clips =
        [
            new BlendPoint(Slide("Upper", 0, 0)),
            new BlendPoint(Slide("Upper", 0.5f, 0.5f)) { At = new Vector2(0.5f, 0) },
            new BlendPoint(Slide("Upper", 2, 2)) { At = new Vector2(1, 0) },
            new BlendPoint(Slide("Upper", -4, -4)) { At = new Vector2(0, -1) },
        ];
        var animator = CreateModel(new AnimatorController
        {
            Parameters = [new AnimatorParameter("X", AnimatorParameterType.Float), new AnimatorParameter("Y", AnimatorParameterType.Float)],
            Layers = [new AnimatorLayer("Base") { States = [state] }],
        });
        animator.SetFloat("X", x);
        animator.SetFloat("Y", y);
        animator.Evaluate(0);
        Assert.Equal(expected, animator.Place("Upper"), 1e-4f);
    }

    [Fact]
    public void ClipsCallMethodsByNameOncePerLoop()
    {
        // No handler is called Nobody; such an event must pass without disturbing the others.
        ClipEvent[] events = [new(0, "Note", "begin"), new(0.5f, "Count_FBX", "2.5"), new(0.9f, "Nobody")];
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [State("Slide", Slide("Upper", 0, 1, loops: true, events: events))] }] });
        var listener = animator.AddComponent<Listener>();
        // Thirteen steps make 1.3 seconds: one full loop and the beginning of the next, so the
        // event at 0 is heard twice and the one at 0.5 once.
        for (var i = 0; i < 13; i++)
            animator.Evaluate(0.1f);

        Assert.Equal(["begin", "2.5 at 0", "begin"], listener.Heard);
    }

    [Fact]
    public void EveryAnimatorHasItsOwnStateBehavioursAndARestartCountsAsLeavingAndEntering()
    {
        var state = State("Slide", Slide("Upper", 0, 1, loops: true));
        state.Behaviours = [new Witness()];
        var controller = new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [state] }] };
        var (first, second) = (CreateModel(controller), CreateModel(controller));
        var heard = first.AddComponent<Listener>().Heard;
        // The second animator needs a Listener too, because Witness looks for one on whichever
        // model it runs.
        second.AddComponent<Listener>();
        Frames(2);
        // An explicit time of 0 restarts a state that is already playing, so it is left and
        // entered again. The count goes on to 2, which shows that the same behaviour instance is
        // kept.
        first.Play("Slide", 0, 0);
        Frames(1);
        Assert.Equal(["enter 1", "update 1", "exit 1", "enter 2"], heard);
        // The witness given to the controller heard nothing: the animators run instances of their
        // own.
        Assert.Empty(((Witness)state.Behaviours[0]).Seen);
    }

    [Fact]
    public void WhoeverFailsAtAMomentOfAClipOrAStateDoesNotHoldTheModelStill()
    {
        var away = State("Away", Slide("Upper", 5, 5));
        // The event throws at 0.1 seconds and the behaviour throws on leaving, so both failures
        // lie on the way from Slide to Away.
        var state = State("Slide", Slide("Upper", 0, 1, events: new ClipEvent(0.1f, "Fail")), new AnimatorTransition(away) { ExitTime = 1, Fade = 0 });
        state.Behaviours = [new Clumsy()];
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [state, away] }] });
        animator.AddComponent<Listener>();
        for (var i = 0; i < 4; i++)
            animator.Evaluate(0.2f);

        // The handler threw in the first step, but all four steps counted: 4 * 0.2 = 0.8.
        Assert.Equal(0.8f, animator.Place("Upper"), 1e-3f);
        // Passes the exit time of 1, where the behaviour throws; the change to Away must happen
        // all the same.
        animator.Evaluate(0.3f);
        animator.Evaluate(0.1f);
        Assert.Equal(5, animator.Place("Upper"));
        // One entry for each failure: neither the event nor the exit is repeated in later steps.
        Assert.Equal(["IOException: call", "IOException: exit"], Logged.Select(static entry => entry.Text));
    }

    [Fact]
    public void AModelThatComesBackBeginsAnewAndRebindingRestoresItsBones()
    {
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [State("Empty", null), State("Slide", Slide("Upper", 1, 2))] }] });
        animator.Play("Slide");
        Frames(1);
        Assert.True(animator.Place("Upper") >= 1);
        animator.SceneObject.SetActive(false);
        animator.SceneObject.SetActive(true);
        Frames(1);
        // Empty moves no bone, so the 0 below can only come from restoring the place that Slide
        // had changed.
        Assert.True(animator.GetCurrentState(0).IsName("Empty"));
        Assert.Equal(0, animator.Place("Upper"));
    }

    [Fact]
    public void AModelThatComesBackMovesWhatItGotMeanwhile()
    {
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [State("Both", new AnimationClip { Bones = [.. Slide("Upper", 1, 1).Bones, .. Slide("Hat", 2, 2).Bones] })] }] });
        Frames(1);
        animator.SceneObject.SetActive(false);
        // The clip already has a track for Hat, which found no bone until now. Bones are looked up
        // by name again when the model comes back.
        var hat = new SceneObject("Hat", animator.SceneObject);
        animator.SceneObject.SetActive(true);
        Frames(1);
        Assert.Equal((1, 2), (animator.Place("Upper"), animator.Place("Hat")));

        animator.SceneObject.SetActive(false);
        hat.Destroy();
        // Same name, but a new object under another parent: a binding kept from before would move
        // the destroyed one.
        new SceneObject("Hat", animator.Transform.FindDeep("Lower")!.SceneObject);
        animator.SceneObject.SetActive(true);
        Frames(1);
        Assert.Equal((1, 2), (animator.Place("Upper"), animator.Place("Hat")));
    }

    [Fact]
    public void AModelComesBackWithoutGarbage()
    {
        var state = State("Slide", Slide("Upper", 0, 1, loops: true));
        state.Behaviours = [new Quiet()];
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [state] }] });
        var before = 0L;
        for (var i = 0; i < 20; i++)
        {
            // The first ten rounds fill caches and compile the code; only the allocations of the
            // last ten are compared, and not one byte is allowed.
            if (i == 10)
                before = GC.GetAllocatedBytesForCurrentThread();

            animator.SceneObject.SetActive(false);
            animator.SceneObject.SetActive(true);
            Frames(1);
        }

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void ClipsBlendTheShapesOfASkin()
    {
        var mesh = new Mesh();
        mesh.BlendShapes.Add(new BlendShape("Smile", []));
        mesh.BlendShapes.Add(new BlendShape("Blink", []));
        // The track finds its shape by name, at index 1 of the mesh, and leaves Smile at 0. Its
        // values run from 0 to 1, so 0.75 seconds give 0.75.
        var state = State("Blink", new AnimationClip { Shapes = [new ShapeTrack("Blink", [0, 1])] });
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [state] }] });
        var skin = animator.AddComponent<SkinnedMeshRenderer>();
        skin.Mesh = mesh;
        animator.Evaluate(0.75f);
        Assert.Equal((0, 0.75f), (skin.GetBlendShapeWeight(0), skin.GetBlendShapeWeight(1)));
    }

    [Fact]
    public void ClipsSetParametersAsLongAsTheyPlay()
    {
        // The model has no skin with such a shape; here the name of the track is that of a
        // parameter.
        var dark = State("Dark", new AnimationClip { Shapes = [new ShapeTrack("Darkness", [1, 1])] });
        var animator = CreateModel(new AnimatorController
        {
            Parameters = [new AnimatorParameter("Speed", AnimatorParameterType.Float, 3), new AnimatorParameter("Darkness", AnimatorParameterType.Float)],
            Layers = [new AnimatorLayer("Base") { States = [State("Light", null), dark] }],
        });
        animator.CrossFade("Dark", 0.2f);
        animator.Evaluate(0.1f);
        // Halfway through the fade Darkness is halfway between its default 0 and the 1 of the
        // clip. Speed is in no clip and keeps its 3.
        Assert.Equal((3, 0.5f), (animator.GetFloat("Speed"), animator.GetFloat("Darkness")));

        animator.Evaluate(0.1f);
        Assert.Equal(1, animator.GetFloat("Darkness"));

        animator.Play("Light");
        animator.Evaluate(0);
        // Light has no track for the parameter, so it falls back to its default instead of keeping
        // the last value.
        Assert.Equal(0, animator.GetFloat("Darkness"));
    }

    [Fact]
    public void SteadyAnimationLeavesNoGarbage()
    {
        var state = State("Slide", Slide("Upper", 0, 1, loops: true));
        state.Behaviours = [new Quiet()];
        var animator = CreateModel(new AnimatorController { Layers = [new AnimatorLayer("Base") { States = [state] }] });
        animator.Evaluate(0.1f);
        // Fading before the count warms up that path too. The fade still has 0.2 seconds to go, so
        // the twenty counted steps cover its end and two whole loops.
        animator.CrossFade("Slide", 0.3f);
        animator.Evaluate(0.1f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            animator.Evaluate(0.1f);

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void AClipMayStandStillWhileNobodySeesIt()
    {
        Runtime.Set<IRenderDevice>(new NullRenderDevice());
        var camera = Create<Camera>();
        var arm = new SceneObject("Arm") { Transform = { Position = new Vector3(0, 0, -5) } };
        arm.AddComponent<MeshRenderer>().Mesh = MeshShapes.Quad();
        var player = arm.AddComponent<ClipPlayer>();
        (player.Clip, player.PausesUnseen) = (Slide("Arm", 0, 1, loops: true), true);
        player.Play();
        Frames(5);
        // The camera at the origin looks away from the arm at Z -5, so no time passes for the clip
        // until the camera turns around.
        Assert.Equal(0, player.Time);

        camera.Transform.Rotation = Rotation.Yaw(180);
        Frames(5);
        // Five frames move the clip by four steps of 1/60 second: one frame goes by before it runs
        // again.
        Assert.Equal(4 / 60f, player.Time, 0.001f);
    }

    internal sealed partial class Listener : Component
    {
        public List<string> Heard { get; } = [];

        [Handler]
        public void Note(string text) => Heard.Add(text);

        [Handler]
        public void Fail() => throw new IOException("call");

        /// <summary>
        /// Clips reach the method through its alias. The text 2.5 arrives as a number and is
        /// written with a point in any culture; the whole part of the time is the number of
        /// finished loops.
        /// </summary>
        [Handler(Alias = "Count_FBX")]
        public void Count(AnimationEvent call) => Heard.Add(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{call.FloatParameter} at {(int)call.State.NormalizedTime}"));
    }

    internal sealed partial class Witness : AnimatorStateBehaviour
    {
        public List<string> Seen { get; } = [];
        private int _entries;

        protected override void OnStateEnter(Animator animator, in AnimatorStateInfo state, int layer) => Tell(animator, $"enter {++_entries}");
        protected override void OnStateUpdate(Animator animator, in AnimatorStateInfo state, int layer) => Tell(animator, $"update {_entries}");
        protected override void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer) => Tell(animator, $"exit {_entries}");

        /// <summary>
        /// Notes the call twice: in the behaviour's own list, which tells instances apart, and in
        /// the Listener of the model, which must be there.
        /// </summary>
        private void Tell(Animator animator, string what)
        {
            Seen.Add(what);
            animator.GetComponent<Listener>()!.Heard.Add(what);
        }
    }

    internal sealed partial class Clumsy : AnimatorStateBehaviour
    {
        protected override void OnStateExit(Animator animator, in AnimatorStateInfo state, int layer) => throw new IOException("exit");
    }

    internal sealed partial class Quiet : AnimatorStateBehaviour;
}
