/*
 * Checks when components wake, start, update and go, and how scene objects keep their place and
 * pose when they move. The constructor enters a fresh runtime, which the scene objects then use
 * without being handed it, and frames are run by hand to let deferred work happen. Recorder writes
 * down its callbacks in order, so a test can compare the whole sequence; its hook lets a test act
 * in the middle of being disabled.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Objects;

public sealed class LifecycleTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly Runtime.Scope _scope;

    public LifecycleTests() => _scope = _runtime.Enter();

    /// <summary>
    /// The scope is left before the runtime it belongs to is disposed.
    /// </summary>
    public void Dispose()
    {
        _scope.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void CallbacksComeInOrder()
    {
        var template = SceneObject.CreateTemplate("Thing");
        template.AddComponent<Recorder>();
        // Components on a template do not wake; only those of its copies do.
        Assert.Empty(template.GetComponent<Recorder>()!.Calls);

        var thing = template.Instantiate();
        var recorder = thing.GetComponent<Recorder>()!;
        Assert.Equal(["awake", "enable"], recorder.Calls);

        _runtime.Frame(1 / 60.0);
        Assert.Equal(["awake", "enable", "start", "fixed", "update", "late"], recorder.Calls);

        recorder.Calls.Clear();
        // Nothing is heard in this frame, nor when the object is switched off and the component
        // switched on again. The enable comes only when both are on, and without a second start.
        recorder.Enabled = false;
        _runtime.Frame(1 / 60.0);
        thing.SetActive(false);
        recorder.Enabled = true;
        thing.SetActive(true);
        thing.Destroy();
        Assert.True(thing.Exists());
        // Destroy waits for the next frame, in which the object is still updated before it goes. A
        // frame of length 0 brings no fixed update.
        _runtime.Frame(0);
        Assert.False(thing.Exists());
        Assert.False(recorder.Exists());
        Assert.Equal(["disable", "enable", "update", "late", "disable", "destroy"], recorder.Calls);

        // What appears on a screen in the middle of a frame finds its place before it is drawn.
        Recorder element = null!;
        // The element appears after this frame's updates have passed, so it gets start and late
        // but no update.
        _runtime.Loop.On(FramePhase.Routines, () => element = new SceneObject("Element").AddComponent<RectTransform>().SceneObject.AddComponent<Recorder>());
        _runtime.Frame(1 / 60.0);
        Assert.Equal(["awake", "enable", "start", "late"], element.Calls);
    }

    [Fact]
    public void The_first_component_of_a_kind_is_found_whatever_came_and_went_before()
    {
        var thing = new SceneObject("Thing");
        for (var i = 0; i < 6; i++)
            thing.AddComponent<Image>();

        // Asking before there is one matters: an answer of none must not be remembered once a
        // component is added.
        Assert.Null(thing.GetComponent<Recorder>());
        var first = thing.AddComponent<Recorder>();
        var second = thing.AddComponent<Recorder>();
        Assert.Same(first, thing.GetComponent<Recorder>());
        first.DestroyNow();
        Assert.Same(second, thing.GetComponent<Recorder>());
        second.DestroyNow();
        Assert.Null(thing.GetComponent<Recorder>());
    }

    [Fact]
    public void InactiveCopiesWakeAtTheirFirstActivation()
    {
        var template = SceneObject.CreateTemplate("Thing");
        template.AddComponent<Recorder>();
        template.SetActive(false);

        var thing = template.Instantiate();
        var recorder = thing.GetComponent<Recorder>()!;
        Assert.Empty(recorder.Calls);
        thing.SetActive(true);
        Assert.Equal(["awake", "enable"], recorder.Calls);
    }

    [Fact]
    public void DeferredDestructionLeavesChildLookupsAndSparesWhatMovesOut()
    {
        var parent = new SceneObject("Parent");
        var doomed = new SceneObject("Bone", parent);
        var prize = new SceneObject("Prize", doomed);
        doomed.Destroy();
        var replacement = new SceneObject("Bone", parent);
        // The object waiting for destruction is already passed over by name lookup and child
        // count, although it exists until the frame runs.
        Assert.Same(replacement.Transform, parent.Transform.Find("Bone"));
        Assert.Equal(1, parent.Transform.ChildCount);

        // The prize leaves before the frame destroys its former parent, so it is spared.
        prize.SetParent(parent);
        _runtime.Frame(0);
        Assert.False(doomed.Exists());
        Assert.True(prize.Exists());
    }

    [Fact]
    public void ChildrenThatMoveAwayWhileTheirParentFallsAsleepLeaveNobodyAwake()
    {
        var pool = new SceneObject("Pool");
        var parent = new SceneObject("Parent");
        var effects = new List<Recorder>();
        for (var i = 0; i < 4; i++)
        {
            var effect = new SceneObject($"Effect{i}", parent).AddComponent<Recorder>();
            // Effects 0 and 2 move to the pool from within their own OnDisable, which changes the
            // parent's children while they are being put to sleep.
            effect.Disabled = i % 2 == 0 ? () => effect.SceneObject.SetParent(pool) : null;
            effects.Add(effect);
        }

        effects[3].SceneObject.Destroy();
        parent.SetActive(false);
        Assert.Equal(2, pool.Transform.ChildCount);
        Assert.All(effects, static effect => Assert.Contains("disable", effect.Calls));
        // Effects 0 and 2 are awake again under the active pool, while 1 and 3 sleep with the
        // parent. Waking the parent later brings back 1 but not 3, which is already marked for
        // destruction.
        Assert.Equal([true, false, true, false], effects.Select(static effect => effect.IsActiveAndEnabled));

        parent.SetActive(true);
        Assert.Equal([true, true, true, false], effects.Select(static effect => effect.IsActiveAndEnabled));
    }

    [Fact]
    public void ARootWithAnotherTransformStaysARoot()
    {
        var scenes = _runtime.Scenes;
        var arena = scenes.Create("Arena");
        scenes.SetActive(arena);
        _ = new SceneObject("First");
        // Adding a RectTransform replaces the object's transform, and the new one must take over
        // the old one's place among the roots, here the second.
        var panel = new SceneObject("Panel").AddComponent<RectTransform>();
        Assert.Equal(1, panel.SiblingIndex);
        panel.SceneObject.KeepAcrossScenes();
        Assert.Single(arena.Roots);
        // Another scene becomes active before the arena is unloaded; the panel survives because it
        // no longer belongs to the arena.
        scenes.SetActive(scenes.All[0]);
        scenes.UnloadNow(arena);
        Assert.True(panel.Exists());
        panel.SceneObject.DestroyNow();
        // An entry left behind for the replaced transform would show up here.
        Assert.Empty(scenes.Persistent.Roots);
    }

    [Fact]
    public void ReparentingKeepsTheAskedPose()
    {
        var parent = new SceneObject("Parent");
        parent.Transform.LocalPosition = new Vector3(1, 2, 3);
        parent.Transform.LocalEulerAngles = new Vector3(0, 90, 0);
        parent.Transform.LocalScale = new Vector3(2);
        var child = new SceneObject("Child");
        child.Transform.Position = new Vector3(5, 0, 0);

        child.SetParent(parent);
        Assert.True(Vector3.Distance(new Vector3(5, 0, 0), child.Transform.Position) < 1e-4f);
        // The world scale stays 1 under a parent of scale 2, so the local scale has become a half.
        Assert.True(Vector3.Distance(Vector3.One, child.Transform.LossyScale) < 1e-4f);

        // The parent doubles the step of 1 along Z, and its turn of 90 degrees points it along X:
        // (1 + 2, 2, 3).
        child.Transform.LocalPosition = new Vector3(0, 0, 1);
        Assert.True(Vector3.Distance(new Vector3(3, 2, 3), child.Transform.Position) < 1e-4f);

        // Without keeping the world pose, the local position is left as it is and now counts as
        // the world position.
        child.SetParent(null, keepWorldPose: false);
        Assert.Equal(new Vector3(0, 0, 1), child.Transform.Position);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(30, 0, 0)]
    [InlineData(0, 200, 0)]
    [InlineData(10, 20, 30)]
    [InlineData(330, 45, 300)]
    public void EulerAnglesSurviveARoundTrip(float x, float y, float z)
    {
        // Angles come back between 0 and 360, so 330 must not return as -30. The first angle stays
        // within 90 degrees of zero in these cases; beyond that, other angles describe the same
        // rotation.
        var angles = Rotation.FromEuler(x, y, z).ToEuler();
        Assert.Equal(x, angles.X, 0.01f);
        Assert.Equal(y, angles.Y, 0.01f);
        Assert.Equal(z, angles.Z, 0.01f);
    }

    private sealed class Recorder : Behaviour
    {
        public List<string> Calls { get; } = [];
        public Action? Disabled { get; set; }

        protected override void Awake() => Calls.Add("awake");
        protected override void OnEnable() => Calls.Add("enable");
        protected override void Start() => Calls.Add("start");
        protected override void FixedUpdate() => Calls.Add("fixed");
        protected override void Update() => Calls.Add("update");
        protected override void LateUpdate() => Calls.Add("late");
        protected override void OnDestroy() => Calls.Add("destroy");

        /// <summary>
        /// The call is recorded before the hook runs, so whatever the hook sets off appears after
        /// it in the list.
        /// </summary>
        protected override void OnDisable()
        {
            Calls.Add("disable");
            Disabled?.Invoke();
        }
    }
}
