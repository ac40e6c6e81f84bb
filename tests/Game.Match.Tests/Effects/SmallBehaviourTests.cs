/*
 * Covers small helpers that act over time or on their children: delayed calls, self-destruction, a
 * held rotation, activation of children and a shared event. The tests do not depend on each other.
 * They set up scene objects and step the game with Frames, 60 to a second, to tell what happens at
 * once from what happens in a later frame.
 */
using System.Numerics;
using Game.Platform.Clock;
using Game.Platform.Collections;
using Game.Platform.Events;
using Game.Platform.Objects;
using Game.Platform.Routines;
using Game.Testing;

namespace Game.Match.Tests.Effects;

public sealed class SmallBehaviourTests : RuntimeTest
{
    [Fact]
    public void Routines_run_for_plain_objects()
    {
        List<string> calls = [];
        var wrapper = new RoutineWrapper("Host");
        wrapper.DispatchAsync(() => calls.Add("next frame"), 0);
        wrapper.DispatchAsync(() => calls.Add("later"), 0.1f);
        // A missing action must be accepted without an error.
        wrapper.DispatchAsync(null, 0);
        var stopped = wrapper.StartRoutine(AsyncUtils.WaitSecondsAction(0.1f, () => calls.Add("never")));
        // Started last but due after 0.06 seconds, it runs before the call due after 0.1.
        wrapper.StartRoutine(AsyncUtils.WaitSecondsAction(0.06f, () => calls.Add("begun elsewhere")).GetEnumerator());
        Assert.Empty(calls);

        Frames(2);
        Assert.Equal(["next frame"], calls);
        wrapper.StopRoutine(stopped);
        // Twelve frames in total are 0.2 seconds, long enough for the stopped routine to have run
        // if stopping had failed.
        Frames(10);
        Assert.Equal(["next frame", "begun elsewhere", "later"], calls);

        Runtime.Scenes.FindObject("Host")!.DestroyNow();
        // Stopping after the host is destroyed must neither throw nor log.
        wrapper.StopRoutine(stopped);
        Assert.Empty(Logged);
    }

    /// <summary>
    /// The object goes in step TicksDelay + 1, so 3 gives 4. Without UseDelay the ticks are ignored
    /// and the first step destroys it.
    /// </summary>
    [Theory]
    [InlineData(false, 3, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(true, 3, 4)]
    public void An_object_destroys_itself_after_its_steps(bool useDelay, int ticksDelay, int lastStep)
    {
        var doomed = new SceneObject("Doomed");
        var destroyer = doomed.AddComponent<AutoDestroyerBehavior>();
        (destroyer.UseDelay, destroyer.TicksDelay) = (useDelay, ticksDelay);
        Frames(lastStep - 1);
        Assert.True(doomed.Exists());
        Frames(1);
        Assert.False(doomed.Exists());
    }

    [Fact]
    public void A_rotation_is_held_whatever_the_parent_does()
    {
        var parent = new SceneObject("Parent");
        var child = new SceneObject("Child", parent);
        child.AddComponent<KeepRotation>();
        parent.Transform.Rotation = Rotation.Yaw(70);
        Frames(1);
        // The child's forward axis still points along the world's Z although its parent has turned
        // by 70 degrees.
        Assert.Equal(0, Vector3.Distance(Vector3.UnitZ, child.Transform.TransformDirection(Vector3.UnitZ)), 1e-5f);
    }

    [Fact]
    public void Children_are_activated_once_or_every_frame()
    {
        var once = new SceneObject("Once");
        var always = new SceneObject("Always");
        SceneObject[] children = [new("Child", once), new("Child", always)];
        Array.ForEach(children, child => child.SetActive(false));
        once.AddComponent<SceneObjectEnabler>();
        always.AddComponent<SceneObjectEditorDisabler>();
        // No frame has passed yet: adding the component activates the child immediately.
        Assert.True(children[0].ActiveSelf);

        Array.ForEach(children, child => child.SetActive(false));
        Frames(1);
        Assert.False(children[0].ActiveSelf);
        // Despite its name, SceneObjectEditorDisabler switches its child on again in each frame,
        // while the enabler acts once.
        Assert.True(children[1].ActiveSelf);
    }

    [Fact]
    public void A_shared_event_calls_its_listeners_in_order()
    {
        List<int> calls = [];
        var shared = new ScriptableEvent();
        // Invoking without listeners must not throw.
        shared.Invoke(new ScriptableEventParams());
        shared.OnInvoke += _ => calls.Add(1);
        shared.OnInvoke += _ => calls.Add(2);
        shared.Invoke(new ScriptableEventParams());
        Assert.Equal([1, 2], calls);
    }
}
