/*
 * Checks how a runtime copes with awkward moments: services that join in the middle of a phase,
 * listeners that fail or log again, and its own end. Most tests use the runtime of the base class
 * and compare counters or log entries after running frames. The last one builds a second runtime,
 * leaves work pending in it and checks that it can be collected.
 */
using System.Runtime.CompilerServices;
using Engine.Physics;

namespace Engine.Tests.Frames;

public sealed class RuntimeTests : RuntimeTest
{
    [Fact]
    public void AServiceThatJoinsDuringAPhaseRepeatsNothing()
    {
        var updates = 0;
        Runtime.Loop.On(FramePhase.Update, () =>
        {
            updates++;
            // The first call creates the service, which registers at order -500, before the place
            // where the phase is now.
            Runtime.Get<EarlyService>();
        });
        Frames(1);
        // The service's turn had already passed, so it has not run, and this listener was not
        // called again to make up for it. The next frame runs both once.
        Assert.Equal((1, 0), (updates, Runtime.Get<EarlyService>().Runs));
        Frames(1);
        Assert.Equal((2, 1), (updates, Runtime.Get<EarlyService>().Runs));
    }

    [Fact]
    public void ListenersOfTheLogMayLogAndFail()
    {
        var heard = new List<string>();
        Runtime.Log.Received += entry =>
        {
            heard.Add(entry.Text);
            // Logs from inside a listener, which would go on forever if the new entry came back to
            // it.
            Log.Error("Again: " + entry.Text);
        };
        Runtime.Log.Received += static _ => throw new InvalidOperationException("deaf");
        Log.Info("Hello");
        // The failure of the other listener is heard, but not the listener's own "Again" entries.
        // Those still reach the log, as the next line shows.
        Assert.Equal(["Hello", "InvalidOperationException: deaf"], heard);
        Assert.Contains(Logged, static entry => entry.Text == "Again: Hello");
    }

    [Fact]
    public void AFailingListenerKeepsNobodyFromSaving()
    {
        var saved = 0;
        // Registered before the saving listener, so an exception that stopped the round would
        // prevent saving.
        Runtime.Leaving += static () => throw new InvalidOperationException("full disk");
        Runtime.Leaving += () => saved++;
        Runtime.SetPaused(true);
        Runtime.Quit();
        // Pausing and quitting each raise the event, so there are two saves and two logged
        // failures.
        Assert.Equal(2, saved);
        Assert.Equal(2, Logged.Count);
    }

    [Fact]
    public void ARuntimeThatEndedLeavesMemory()
    {
        var ended = RunAnother();
        // The first collection finds what is unreachable, the wait lets finalizers finish, and the
        // second one frees what they still held.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(ended.IsAlive);
    }

    /// <summary>A server does the same when it plays a match in a runtime of its own and lives on.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference RunAnother()
    {
        var runtime = new Runtime();
        using (runtime.Enter())
        {
            // These lines leave a component, a delay, a tween, a sound and a request behind. The
            // delay and the tween ask for 100 but only 0.1 passes, so they are still pending at
            // the end.
            _ = new SceneObject("Thing").AddComponent<BoxCollider>();
            GameTask.Delay(100).Forget();
            Tween.After(100, static () => { });
            Runtime.Current.Get<AudioSystem>().Post("Nothing");
            WebRequest.Get("file:///nowhere").Send();
            runtime.Frame(0.1);
        }

        runtime.Dispose();
        // Only a weak reference leaves this method. It must not be inlined, or the caller's frame
        // could keep the runtime alive.
        return new WeakReference(runtime);
    }

    private sealed class EarlyService : IRuntimeService
    {
        public int Runs { get; private set; }

        public void Attach(Runtime runtime) => runtime.Loop.On(FramePhase.Update, () => Runs++, order: -500);
    }
}
