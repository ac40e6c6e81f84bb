/*
 * Measures a walk over a list of 1,000 observers that is changed while it is locked. Fill adds the
 * observers once, and Walk removes and adds some of them again, so that the same ones remain for
 * the next call.
 */
using BenchmarkDotNet.Attributes;
using Game.Platform.Collections;

namespace Benchmarks.Foundation;

/// <summary>One tick of the match loop over its observers, some of which are added and removed meanwhile.</summary>
[MemoryDiagnoser]
public class ObserverListBenchmark
{
    private readonly FastUnorderedList<Observer> _observers = new();

    [GlobalSetup]
    public void Fill()
    {
        for (var i = 0; i < 1000; i++)
            _observers.Add(new Observer());
    }

    [Benchmark]
    public int Walk()
    {
        var calls = 0;
        _observers.Lock();
        for (var i = 0; i < _observers.Count; i++)
        {
            var observer = _observers[i];
            // Adds 1 if the observer's count was odd before this visit, so the result depends on
            // each visit.
            calls += observer.Calls++ & 1;
            if (i % 100 != 0)
                continue;

            _observers.Remove(observer);
            _observers.Add(observer);
        }

        _observers.Unlock();
        return calls;
    }

    private sealed class Observer
    {
        public int Calls { get; set; }
    }
}
