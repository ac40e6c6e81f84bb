/*
 * Checks how awaited work ties in with the frame loop: which clock a delay follows, where and on
 * which thread an await goes on, and what becomes of cancellation and failure. Tasks are started
 * on the test's thread and move on while Frames runs. What depends on the thread pool is waited
 * for by running frames until it is done.
 */
namespace Engine.Tests.Routines;

public sealed class GameTaskTests : RuntimeTest
{
    [Fact]
    public void DelaysFollowTheirOwnClock()
    {
        Runtime.Time.Scale = 0.5f;
        var scaled = GameTask.Delay(0.1);
        var unscaled = GameTask.Delay(0.1, Clock.Unscaled);
        // Sixty days, which the frames below cannot use up; only advancing RealClock does, and one
        // more frame then completes the delay.
        var real = GameTask.Delay(60 * 86400.0, Clock.Real);
        Frames(5);
        Assert.False(unscaled.IsCompleted);
        Frames(1);
        Assert.True(unscaled.IsCompleted);
        Assert.False(scaled.IsCompleted);
        // At half speed the scaled delay needs twelve frames where the unscaled one needed six.
        Frames(6);
        Assert.True(scaled.IsCompleted);
        Assert.False(real.IsCompleted);
        RealClock.Advance(60 * 86400.0);
        Frames(1);
        Assert.True(real.IsCompleted);
    }

    [Fact]
    public void AwaitsGoOnInsideTheFrameOnTheMainThread()
    {
        var thread = Environment.CurrentManagedThreadId;
        var steps = new List<(int Frame, int Thread)>();
        var work = Work();
        // An async method runs at once up to its first await, so one step is noted before any
        // frame.
        Assert.Single(steps);
        Frames(2);
        Patience.Until(() => work.IsCompleted, () => Frames(1));

        // The end of the frame is still frame 1. The fourth step follows work on the pool, so its
        // frame cannot be foretold and is left out.
        Assert.Equal([0, 1, 1], steps.Take(3).Select(step => step.Frame));
        Assert.All(steps, step => Assert.Equal(thread, step.Thread));

        async Task Work()
        {
            Note();
            await GameTask.NextFrame();
            Note();
            await GameTask.EndOfFrame();
            Note();
            await Task.Run(static () => { });
            Note();
        }

        void Note() => steps.Add((Runtime.Time.FrameCount, Environment.CurrentManagedThreadId));
    }

    [Fact]
    public void WhoeverSendsWorkToTheMainThreadHearsOfItsFailure()
    {
        var (context, thread) = (SynchronizationContext.Current!, Environment.CurrentManagedThreadId);
        var sender = Task.Run(() => context.Send(_ => throw new FormatException($"{Environment.CurrentManagedThreadId}"), null));
        // Send blocks the pool thread until this thread runs the callback, so frames must go on
        // meanwhile. The time limit turns a lost callback into a failure instead of a hang.
        Assert.True(SpinWait.SpinUntil(() => { Frames(1); return sender.IsCompleted; }, TimeSpan.FromSeconds(60)));
        Assert.Equal($"{thread}", Assert.IsType<FormatException>(sender.Exception!.InnerException).Message);
    }

    [Fact]
    public async Task CancellationCanBeAResult()
    {
        using var source = new CancellationTokenSource();
        var canceled = GameTask.Delay(10, cancellation: source.Token).OrCanceled();
        var ended = GameTask.NextFrame(source.Token).OrCanceled();
        var failed = Task.FromException<int>(new FormatException()).OrCanceled();
        Frames(1);
        // NextFrame has ended by now, so the token reaches the delay alone: true stands for
        // canceled, false for a normal end. Other failures still throw.
        source.Cancel();
        Frames(1);
        Assert.True(canceled.IsCompleted && ended.IsCompleted);
        Assert.True(await canceled);
        Assert.False(await ended);
        await Assert.ThrowsAsync<FormatException>(() => failed);
    }

    [Fact]
    public void AForgottenFailureReachesTheLogAtOnce()
    {
        Fail(null).Forget();
        Assert.Equal((LogType.Exception, "FormatException: broken"), (Logged[0].Type, Logged[0].Text));

        var gate = new TaskCompletionSource();
        Fail(gate.Task).Forget();
        // No frame follows before the check, so the failure has to be logged by the time SetResult
        // returns.
        gate.SetResult();
        Assert.Equal(2, Logged.Count);

        // Cancellation is not logged as a failure.
        Task.FromCanceled(new CancellationToken(canceled: true)).Forget();
        Assert.Equal(2, Logged.Count);

        static async Task Fail(Task? first)
        {
            await (first ?? Task.CompletedTask);
            throw new FormatException("broken");
        }
    }
}
