using System.Collections.Concurrent;

namespace Engine;

/// <summary>The synchronisation context that runs continuations of awaits and posted actions on the thread that steps the runtime.</summary>
internal sealed class MainThreadContext(Runtime runtime) : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> _continuations = new();
    private readonly ConcurrentQueue<Action> _posted = new();

    public override void Post(SendOrPostCallback d, object? state) => _continuations.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (Runtime.HasCurrent && Runtime.Current == runtime)
        {
            d(state);
            return;
        }

        // An exception must reach the calling thread, which would otherwise wait for ever.
        var work = new Task(() => d(state));
        _continuations.Enqueue((_ => work.RunSynchronously(TaskScheduler.Default), null));
        work.GetAwaiter().GetResult();
    }

    public override SynchronizationContext CreateCopy() => this;

    public void PostAction(Action action) => _posted.Enqueue(action);

    public void RunPosted()
    {
        for (var count = _posted.Count; count > 0 && _posted.TryDequeue(out var action); count--)
        {
            using (runtime.Profiler.Measure(action))
                Guard.Run(action);
        }
    }

    /// <summary>
    /// Runs all pending continuations, and those that they add in turn, so that a chain of completed awaits does not take one frame each.
    /// </summary>
    public void RunContinuations()
    {
        for (var rounds = 0; rounds < 100 && !_continuations.IsEmpty; rounds++)
        {
            for (var count = _continuations.Count; count > 0 && _continuations.TryDequeue(out var next); count--)
            {
                using var measured = runtime.Profiler.Measure(next.State ?? next.Callback);
                try
                {
                    next.Callback(next.State);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception);
                }
            }
        }
    }
}
