namespace Game.Platform.Threads;

/// <summary>Brings callbacks from any thread to the main thread.</summary>
public static class MainThreadDispatcher
{
    /// <summary>Runs a callback at the start of the next frame, after those dispatched before it.</summary>
    public static void Dispatch(Action? callback)
    {
        if (callback != null)
            Owner.Post(() => Run(callback));
    }

    /// <summary>Runs a callback so many seconds of game time after the next frame has begun.</summary>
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
