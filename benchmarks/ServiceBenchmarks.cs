/*
 * Measures coroutines, tweens and audio mixing under steady load, and the cost of reading a
 * dependency property. Setup gives each of the three loads its own runtime, so that stepping one
 * does not pay for the others. FortyVoices calls the mixer directly instead of stepping a frame,
 * and Dependency borrows the sound runtime as its scope.
 */
using BenchmarkDotNet.Attributes;
using Engine.Rendering;

namespace Benchmarks;

/// <summary>The cost of many running coroutines, tweens and sounds.</summary>
[MemoryDiagnoser]
public partial class ServiceBenchmarks
{
    /// <summary>
    /// Reused by each call, so the buffer does not count as garbage of the mixing.
    /// </summary>
    private readonly float[] _block = new float[1024];
    private Runtime _routines = null!;
    private Runtime _tweens = null!;
    private Runtime _sounds = null!;

    [Dependency] private partial Screen Screen { get; }

    [GlobalSetup]
    public void Setup()
    {
        _routines = new Runtime();
        using (_routines.Enter())
        {
            var host = new SceneObject("Host").AddComponent<Host>();
            for (var i = 0; i < 1000; i++)
                host.StartRoutine(Endless());
        }

        _tweens = new Runtime();
        using (_tweens.Enter())
        {
            for (var i = 0; i < 1000; i++)
                new SceneObject("Thing").Transform.TweenScale(2, 1).Loops(-1, LoopMode.Yoyo);
        }

        _sounds = new Runtime();
        using (_sounds.Enter())
        {
            var audio = Runtime.Current.Get<AudioSystem>();
            var hum = new SoundPatch { Name = "Hum", Loop = true, Reach = 50, Limit = 40, Layers = [new ToneLayer { Hold = 1 }] };
            // Waits for the bank, since the posts below name a cue from it.
            audio.AddBank("Test", new AudioBank { Sounds = [hum], Cues = [new SoundCue { Name = "Hum", Play = ["Hum"] }] }).Wait();
            for (var i = 0; i < 40; i++)
                audio.Post("Hum", new SceneObject("Speaker"));
        }
    }

    [Benchmark]
    public void ThousandRoutines() => _routines.Frame(1 / 60.0);

    [Benchmark]
    public void ThousandTweens() => _tweens.Frame(1 / 60.0);

    /// <summary>Twelve milliseconds of sound.</summary>
    [Benchmark]
    public void FortyVoices()
    {
        using (_sounds.Enter())
            Runtime.Current.Get<AudioSystem>().Mixer.Mix(_block);
    }

    /// <summary>The cost of reading a property with DependencyAttribute.</summary>
    [Benchmark(OperationsPerInvoke = 1000)]
    public int Dependency()
    {
        // The scope is entered once for 1000 reads, which makes its share of each read small.
        // Returning the sum keeps the reads from being optimized away.
        using (_sounds.Enter())
        {
            var sum = 0;
            for (var i = 0; i < 1000; i++)
                sum += Screen.Width;

            return sum;
        }
    }

    private static IEnumerable<Wait> Endless()
    {
        // Never ends, so each routine is still there to resume in every measured frame.
        while (true)
            yield return Wait.NextFrame;
    }

    private sealed class Host : Behaviour;
}
