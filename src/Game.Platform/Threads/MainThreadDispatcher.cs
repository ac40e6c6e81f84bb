namespace Game.Platform.Threads;

/// <summary>Runs callbacks of any thread on the main thread.</summary>
public static class MainThreadDispatcher
{
    /// <summary>Runs a callback at the start of the next frame, after those dispatched before it.</summary>
    public static void Dispatch(Action? callback)
    {
        if (callback != null)
            Owner.Post(() => Run(callback));
    }

    /// <summary>Runs a callback on the main thread after a delay in seconds of game time, counted from the next frame.</summary>
    public static void DispatchAfter(float seconds, Action? callback)
    {
        if (callback != null)
            Dispatch(() => RunLater(seconds, callback).Forget());
    }

    private static Runtime Owner =>
        Runtime.Ambient ?? throw new InvalidOperationException("This thread was not started by a runtime.");

    private static async Task RunLater(float seconds, Action callback)
    {
        await GameTask.Delay(seconds);
        callback();
    }

    private static void Run(Action callback)
    {
        try
        {
            callback();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception occurred on dispatcher list: {exception}");
        }
    }
}
