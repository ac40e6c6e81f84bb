/*
 * Checks routines, which are iterators that yield a Wait and are resumed by the frame loop: when
 * each wait ends, what stops a routine, and what failure and nesting do to others. A Host starts
 * them, and StartRoutine runs the body at once up to its first yield. The helpers WaitFor and
 * Count write their progress to _steps, which the tests compare after running frames.
 */
namespace Engine.Tests.Routines;

public sealed class RoutineTests : RuntimeTest
{
    private readonly List<string> _steps = [];

    /// <summary>
    /// The number counts frames, including the one whose Update starts the routine: NextFrame,
    /// started in frame 1, ends in frame 2. Zero marks a wait that is already over.
    /// </summary>
    public static TheoryData<Wait, int> Waits => new()
    {
        { Wait.NextFrame, 2 },
        { Wait.Seconds(0), 2 },
        { Wait.Seconds(0.05f), 4 },
        { Wait.EndOfFrame, 1 },
        { Wait.FixedStep, 2 },
        { Wait.Until(() => true), 0 },
        { Wait.For(default(Routine)), 0 },
        { Wait.For(Task.CompletedTask), 0 },
    };

    /// <remarks>Called between two frames, a routine's "next frame" is the one after the coming update.</remarks>
    [Theory]
    [MemberData(nameof(Waits))]
    public void WaitsEndInTheirFrame(Wait wait, int frames)
    {
        var host = Create<Host>();
        // Starting inside Update gives each wait the same place in the frame to begin from.
        host.DoInUpdate = () => host.StartRoutine(WaitFor(wait));
        for (var passed = 0; passed < frames; passed++)
        {
            Assert.DoesNotContain("done", _steps);
            Frames(1);
        }

        // Even a wait that is over needs one frame, because the routine is not started before
        // Update.
        if (frames == 0)
            Frames(1);

        Assert.Equal(["begun", "done"], _steps);
    }

    [Fact]
    public void AZeroWaitInsideTheRoutinePhaseDoesNotRunOnInTheSameFrame()
    {
        Create<Host>().StartRoutine(Count(Wait.Seconds(0), 10));
        Frames(1);
        // One step from the start and one from the frame. The wait is over at once each time, so
        // without a limit of one step per frame all ten would run through here.
        Assert.Equal(2, _steps.Count);
        Frames(3);
        Assert.Equal(5, _steps.Count);
    }

    [Fact]
    public void ScaledWaitsHoldWithTime()
    {
        Runtime.Time.Scale = 0;
        Create<Host>().StartRoutine(WaitFor(Wait.Seconds(0.01f)));
        Frames(10);
        Assert.Equal(["begun"], _steps);
        // With time running again the 0.01 seconds fit into a single frame.
        Runtime.Time.Scale = 1;
        Frames(1);
        Assert.Equal(["begun", "done"], _steps);
    }

    [Fact]
    public void WaitingForAnotherRoutineGoesOnInTheFrameOfItsEnd()
    {
        var host = Create<Host>();
        host.StartRoutine(Outer());
        Assert.Equal(["begun"], _steps);
        Frames(2);
        Assert.Equal(["begun", "done", "outer"], _steps);

        IEnumerable<Wait> Outer()
        {
            // The inner routine runs to its own first wait before Outer yields, which is why
            // "begun" is there before any frame.
            yield return host.StartRoutine(WaitFor(Wait.Seconds(0.03f)));
            _steps.Add("outer");
        }
    }

    [Fact]
    public void DisablingLeavesRoutinesAloneButDeactivatingEndsThem()
    {
        var host = Create<Host>();
        host.Enabled = false;
        var routine = host.StartRoutine(Count(Wait.NextFrame, 100));
        Frames(2);
        // One step at the start and one for each of the two frames, although the host is disabled.
        Assert.Equal(3, _steps.Count);

        host.SceneObject.SetActive(false);
        Assert.False(routine.IsRunning);
        // Ending a routine runs its finally block at once, without waiting for a frame, and
        // reactivating the object does not bring it back.
        Assert.Equal("cleaned", _steps[^1]);
        host.SceneObject.SetActive(true);
        Frames(3);
        Assert.Equal("cleaned", _steps[^1]);

        // The routine deactivates its own host while StartRoutine is still running it. It goes on
        // to its next yield, so "last" is noted, and the returned handle is already stopped.
        Assert.False(host.StartRoutine(Deactivating()).IsRunning);
        Frames(2);
        Assert.Equal("last", _steps[^1]);

        IEnumerable<Wait> Deactivating()
        {
            host.SceneObject.SetActive(false);
            _steps.Add("last");
            yield return Wait.NextFrame;
            _steps.Add("never");
        }
    }

    [Fact]
    public void AFailureIsLoggedOnceAndEndsOnlyWhatWaitsForIt()
    {
        var host = Create<Host>();
        var other = host.StartRoutine(Count(Wait.NextFrame, 100));
        var waiting = host.StartRoutine(Outer());
        Frames(2);
        Assert.False(waiting.IsRunning);
        Assert.True(other.IsRunning);
        Assert.DoesNotContain("outer", _steps);
        // Two routines end through the failure, but it is logged once.
        Assert.Equal(LogType.Exception, Assert.Single(Logged).Type);

        IEnumerable<Wait> Outer()
        {
            yield return host.StartRoutine(Failing());
            _steps.Add("outer");
        }

        static IEnumerable<Wait> Failing()
        {
            yield return Wait.NextFrame;
            throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void ADelayedCallMayBeginTheNextOneAndDiesWithItsOwner()
    {
        var (host, other) = (Create<Host>(), Create<Host>());
        host.CallLater(0.01f, () =>
        {
            _steps.Add("first");
            other.CallLater(0.01f, () => _steps.Add("second"));
            // Destroys the host from within its own delayed call: the call due at 0.05 dies with
            // it, while the one just handed to the other host still comes.
            host.SceneObject.DestroyNow();
        });
        host.CallLater(0.05f, () => _steps.Add("never"));
        Frames(10);
        Assert.Equal(["first", "second"], _steps);
    }

    [Fact]
    public void OldHandlesNeverStopALaterRoutine()
    {
        var host = Create<Host>();
        var first = host.StartRoutine(Count(Wait.NextFrame, 1));
        Frames(2);
        var second = host.StartRoutine(Count(Wait.NextFrame, 100));
        // The first routine has ended by itself, so its old handle must not touch the second one
        // on the same host.
        first.Stop();
        Assert.True(second.IsRunning);
        host.StopAllRoutines();
        Assert.False(second.IsRunning);
    }

    [Fact]
    public void RunningRoutinesMakeNoGarbage()
    {
        var host = Create<Host>();
        host.StartRoutine(Endless());
        // Frames to warm up, so that what is allocated once at the beginning stays out of the
        // measurement.
        Frames(20);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Frames(100);
        // The counter covers this thread alone, which is the one that runs the frames.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        static IEnumerable<Wait> Endless()
        {
            while (true)
            {
                yield return Wait.NextFrame;
                yield return Wait.Seconds(0.02f);
                yield return Wait.EndOfFrame;
            }
        }
    }

    private IEnumerable<Wait> WaitFor(Wait wait)
    {
        _steps.Add("begun");
        yield return wait;
        _steps.Add("done");
    }

    /// <summary>
    /// Notes the step before each wait, so there is one entry more than waits passed. The finally
    /// block adds "cleaned" both at the normal end and when the routine is stopped.
    /// </summary>
    private IEnumerable<Wait> Count(Wait wait, int times)
    {
        try
        {
            for (var i = 0; i < times; i++)
            {
                _steps.Add(i.ToString());
                yield return wait;
            }
        }
        finally
        {
            _steps.Add("cleaned");
        }
    }

    private sealed class Host : Behaviour
    {
        public Action? DoInUpdate { get; set; }

        protected override void Update()
        {
            DoInUpdate?.Invoke();
            // Cleared after the call, so an action runs in one Update only.
            DoInUpdate = null;
        }
    }
}
