namespace Engine;

/// <summary>Awaitable tasks that complete on the main thread, in step with the frames.</summary>
public static partial class GameTask
{
    public static Task NextFrame(CancellationToken cancellation = default) =>
        Delay(0, Clock.Scaled, cancellation);

    /// <summary>Waits until the running frame has been drawn.</summary>
    public static Task EndOfFrame(CancellationToken cancellation = default) =>
        Queue.Add(new PendingAwait { Cancellation = cancellation }, endOfFrame: true);

    /// <summary>Keeps frames smooth during long work: waits for the next frame if this one has already worked long enough.</summary>
    /// <remarks>In a headless program it completes at once.</remarks>
    public static ValueTask Breathe(CancellationToken cancellation = default) =>
        Runtime.Current.Options.Headless || !Queue.IsFrameFull ? ValueTask.CompletedTask : new ValueTask(NextFrame(cancellation));

    /// <summary>Waits for some seconds, at least until the next frame.</summary>
    public static Task Delay(double seconds, Clock clock = Clock.Scaled, CancellationToken cancellation = default) =>
        Queue.Add(new PendingAwait { Clock = clock, Seconds = seconds, Cancellation = cancellation }, endOfFrame: false);

    /// <summary>Waits until a condition holds, which is tested once a frame.</summary>
    public static Task Until(Func<bool> condition, CancellationToken cancellation = default) =>
        Queue.Add(new PendingAwait { Condition = condition, Cancellation = cancellation }, endOfFrame: false);

    /// <summary>Awaits a task that may be cancelled as a normal outcome: true if it was. Other exceptions are thrown.</summary>
    public static async Task<bool> OrCanceled(this Task task)
    {
        await task.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (task.IsFaulted)
            await task;

        return task.IsCanceled;
    }

    /// <summary>Awaits a result whose task may be cancelled as a normal outcome. Other exceptions are thrown.</summary>
    public static async Task<(bool IsCanceled, T? Result)> OrCanceled<T>(this Task<T> task) =>
        await OrCanceled((Task)task) ? (true, default) : (false, await task);

    /// <summary>Lets a task continue without a caller that awaits it; an exception is logged at once.</summary>
    public static void Forget(this Task task)
    {
        if (!task.IsCompleted)
            task.ContinueWith(static ended => Report(ended), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        else
            Report(task);
    }

    [Dependency] private static partial AwaitQueue Queue { get; }

    private static void Report(Task task)
    {
        if (task.Exception is not { } failure)
            return;

        foreach (var exception in failure.Flatten().InnerExceptions)
            Log.Exception(exception);
    }
}
