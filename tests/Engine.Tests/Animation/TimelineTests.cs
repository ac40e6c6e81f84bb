/*
 * Checks how a TimelineDirector plays timelines written as XML: moving, activating, calling
 * handlers, blending properties and coming to an end. The tests for playback write their files
 * first, then call Create, which loads the timeline, binds a chest and a light to it and records
 * the director's events in _notices. Playback advances when a test calls Runtime.Frame, so the
 * expected values follow from counting ticks.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Animation;

public sealed partial class TimelineTests : ContentFolderFixture
{
    /// <summary>
    /// Repeated ticks reach 0.5 only up to float rounding, so values read in the middle of a clip
    /// after several ticks are compared with a tolerance.
    /// </summary>
    private const float Tick = 0.1f;

    private readonly List<string> _notices = [];

    [Fact]
    public void TracksMoveActivateAndCallInTheirTime()
    {
        Write("Slide.xml", """<AnimationClip bones="Lid"><Key at="0" Lid.move="0 0 0"/><Key at="1" ease="Linear" Lid.move="0 2 0"/></AnimationClip>""");
        Write("Opening.xml", """
            <Timeline>
              <AnimationTrack bind="chest"><MotionClip start="0" duration="1" clip="@Slide"/></AnimationTrack>
              <ActivationTrack bind="light"><ActiveClip start="0.35" duration="0.3"/></ActivationTrack>
              <SignalTrack bind="chest"><Signal start="0" call="Hear(start)"/><Signal start="0.5" call="Hear(half)"/></SignalTrack>
              <PropertyTrack bind="light" property="Scale">
                <PropertyClip start="0" duration="0.6" from="2" to="2"/>
                <PropertyClip start="0.4" duration="0.6" from="4" to="4"/>
              </PropertyTrack>
            </Timeline>
            """);
        var (director, chest, light) = Create("Opening");
        director.Play();
        Runtime.Frame(Tick);
        // After one tick the lid has gone a tenth of its way from 0 to 2, which is 0.2. The
        // light's clip starts at 0.35 and has not switched it on yet.
        Assert.Equal(("start", 0.2f, false, 2f), (string.Join(' ', chest.Heard), Lid(chest), light.ActiveSelf, light.Transform.LocalScale.X));
        for (var i = 0; i < 4; i++)
            Runtime.Frame(Tick);

        Assert.Equal("start half", string.Join(' ', chest.Heard));
        Assert.Equal(1, Lid(chest), 1e-3f);
        Assert.True(light.ActiveSelf);
        // The two scale clips overlap from 0.4 to 0.6. At 0.5 they weigh the same, so 2 and 4
        // blend to 3.
        Assert.Equal(3, light.Transform.LocalScale.X, 1e-3f);
        director.Pause();
        // This frame falls into the pause. The time is then set by hand, and Evaluate applies the
        // pose for 0.9, which puts the lid at 1.8.
        Runtime.Frame(Tick);
        director.Time = 0.9f;
        director.Evaluate();
        Assert.Equal(1.8f, Lid(chest), 1e-3f);
        director.Resume();
        // From 0.9 two ticks pass the end at 1, so the lid rests on its last key while the
        // director stops and its time returns to 0.
        Runtime.Frame(Tick * 2);
        Assert.Equal(2, Lid(chest), 1e-3f);
        Assert.Equal((PlayState.Stopped, 0f, "start half"), (director.State, director.Time, string.Join(' ', chest.Heard)));
        // Resume raises Played as Play does, hence the second "played".
        Assert.Equal(["played", "paused", "played", "stopped"], _notices);
        Assert.Empty(Logged);
    }

    [Fact]
    public void APictureFillsAndChangesItsColourButNotItsOpacity()
    {
        Write("Glow.xml", """
            <Timeline>
              <PropertyTrack bind="light" property="Color"><PropertyClip duration="0.2" from="1 0 0" to="0 1 0.5"/></PropertyTrack>
              <PropertyTrack bind="light" property="Fill"><PropertyClip duration="0.2" from="1" to="0.25"/></PropertyTrack>
            </Timeline>
            """);
        var (director, _, _) = Create("Glow");
        var picture = new SceneObject("Picture").AddComponent<Image>();
        // The clip gives red, green and blue only, so the opacity of 0.4 set here must survive.
        picture.Color = new Color(0, 0, 1, 0.4f);
        // Create has bound this name to a plain SceneObject; binding it again puts the picture in
        // its place.
        director.Bind("light", picture);
        director.Play();
        // Four ticks run past the clips' 0.2, so the end values are expected exactly.
        for (var i = 0; i < 4; i++)
            Runtime.Frame(Tick);

        Assert.Empty(Logged);
        Assert.Equal((new Color(0, 1, 0.5f, 0.4f), 0.25f), (picture.Color, picture.FillAmount));
    }

    /// <summary>
    /// Six ticks come to 0.6 on a timeline of 0.5. Loop starts over and is then at about 0.1, past
    /// the signal at 0.05, so it is heard twice. Hold keeps the state at Playing but does not
    /// repeat the signal.
    /// </summary>
    [Theory]
    [InlineData(TimelineWrap.Stop, PlayState.Stopped, "now")]
    [InlineData(TimelineWrap.Hold, PlayState.Playing, "now")]
    [InlineData(TimelineWrap.Loop, PlayState.Playing, "now now")]
    public void TheEndIsAsTheDirectorWantsIt(TimelineWrap wrap, PlayState state, string heard)
    {
        Write("Beat.xml", """<Timeline duration="0.5"><SignalTrack bind="chest"><Signal start="0.05" call="Hear(now)"/></SignalTrack></Timeline>""");
        var (director, chest, _) = Create("Beat");
        director.Wrap = wrap;
        director.Play();
        for (var i = 0; i < 6; i++)
            Runtime.Frame(Tick);

        Assert.Equal((state, heard), (director.State, string.Join(' ', chest.Heard)));
    }

    /// <summary>
    /// The track throws from each of its callbacks, yet Stopped must still be raised, and just
    /// once. The third tick passes the duration of 0.25.
    /// </summary>
    [Fact]
    public void ATrackThatFailsKeepsNobodyWaitingForTheEnd()
    {
        var director = new SceneObject("Director").AddComponent<TimelineDirector>();
        director.Stopped += _ => _notices.Add("stopped");
        director.Play(new Timeline { Duration = 0.25f, Tracks = [new Broken()] });
        for (var i = 0; i < 4; i++)
            Runtime.Frame(Tick);

        Assert.Equal(["stopped"], _notices);
        Assert.All(Logged, static text => Assert.Contains("torn", text));
    }

    [Fact]
    public void AClipOnTheWrongTrackIsReported()
    {
        // The clip stands in the third line of this text, and that is the line the report must
        // name.
        Write("Wrong.xml", "<Timeline>\n<SignalTrack>\n<ActiveClip/></SignalTrack></Timeline>");
        Assert.Null(Assets.Load<Timeline>("Wrong"));
        Assert.Contains(Logged, static entry => entry.Contains("Wrong.xml(3)"));
    }

    private (TimelineDirector Director, Chest Chest, SceneObject Light) Create(string timeline)
    {
        var chest = new SceneObject("Chest").AddComponent<Chest>();
        // The clip Slide addresses this child by its name, and the Lid method reads it as the
        // first child, so it must stay the first.
        new SceneObject("Lid", chest.SceneObject);
        var light = new SceneObject("Light");
        var director = new SceneObject("Director").AddComponent<TimelineDirector>();
        // Loads at once, so the timeline's file must be written before Create is called.
        director.Timeline = Assets.Load<Timeline>(timeline);
        director.Bind("chest", chest);
        director.Bind("light", light);
        director.Played += _ => _notices.Add("played");
        director.Paused += _ => _notices.Add("paused");
        director.Stopped += _ => _notices.Add("stopped");
        return (director, chest, light);
    }

    private static float Lid(Chest chest) => chest.Transform.GetChild(0).LocalPosition.Y;

    internal sealed partial class Broken : TimelineTrack
    {
        public override bool Accepts(TimelineClip clip) => false;
        protected override void OnStart(TimelineDirector director, EngineObject? target) => throw new IOException("torn");
        protected override void Mix(TimelineDirector director, EngineObject? target) => throw new IOException("torn");
        protected override void OnStop(TimelineDirector director, EngineObject? target) => throw new IOException("torn");
    }

    internal sealed partial class Chest : Component
    {
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Signals reach this method by the name in their call attribute; the word in the brackets
        /// arrives as the argument.
        /// </summary>
        [Handler]
        public void Hear(string what) => Heard.Add(what);
    }
}
