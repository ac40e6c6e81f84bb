/*
 * Checks that work handed over from another thread runs on the main thread, in frames. Dispatching
 * only queues a callback; the frames that a test runs carry it out.
 */
using Game.Platform.Threads;
using Game.Testing;

namespace Game.Platform.Tests.Threads;

public sealed class MainThreadDispatcherTests : RuntimeTest
{
    [Fact]
    public void Callbacks_run_in_order_on_the_main_thread_and_a_failure_stops_none()
    {
        var ran = new List<string>();
        var main = Environment.CurrentManagedThreadId;
        // OnThread returns after the thread has ended, so the five calls are queued in a fixed
        // order before the first frame.
        OnThread(() =>
        {
            // Null is accepted and leaves no trace: the log below holds just the one exception.
            MainThreadDispatcher.Dispatch(null);
            MainThreadDispatcher.Dispatch(() => ran.Add(Environment.CurrentManagedThreadId == main ? "first" : "elsewhere"));
            MainThreadDispatcher.Dispatch(() => throw new IOException("broken"));
            // Queued while the queue is being run, the inner callback waits for the next frame, so
            // "last" comes before it.
            MainThreadDispatcher.Dispatch(() => MainThreadDispatcher.Dispatch(() => ran.Add("next frame")));
            MainThreadDispatcher.Dispatch(() => ran.Add("last"));
        });
        Assert.Empty(ran);
        Frames(1);
        Assert.Equal(["first", "last"], ran);
        Assert.StartsWith("Exception occurred on dispatcher list: System.IO.IOException: broken", Assert.Single(Logged).Text);
        Frames(1);
        Assert.Equal("next frame", ran[^1]);
    }

    [Fact]
    public void Delays_follow_game_time()
    {
        var hasRun = false;
        OnThread(() => MainThreadDispatcher.DispatchAfter(0.5f, () => hasRun = true));
        Runtime.Time.Scale = 0;
        // Ten frames of 0.3 s are far more than the delay, but at scale 0 no game time passes.
        Frames(10, seconds: 0.3);
        Assert.False(hasRun);
        Runtime.Time.Scale = 1;
        // 0.3 s of game time is still short of 0.5; the next frame makes it 0.6 and the callback
        // runs.
        Frames(1, seconds: 0.3);
        Assert.False(hasRun);
        Frames(1, seconds: 0.3);
        Assert.True(hasRun);
    }

    private static void OnThread(ThreadStart work)
    {
        var thread = new Thread(work);
        thread.Start();
        thread.Join();
    }
}
