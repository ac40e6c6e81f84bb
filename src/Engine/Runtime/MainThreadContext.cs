using System.Collections.Concurrent;

namespace Engine;

/// <summary>Brings awaits and posted actions back to the thread that steps the runtime.</summary>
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

        // Its failure is the sender's, who must not wait for ever.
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

    /// <summary>Runs what became ready, and what that made ready in turn, so that finished awaits cost no frame each.</summary>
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
