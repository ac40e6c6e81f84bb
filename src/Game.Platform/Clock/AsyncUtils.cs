namespace Game.Platform.Clock;

/// <summary>Delayed callbacks.</summary>
public static class AsyncUtils
{
    /// <summary>Calls back after a delay in real milliseconds, on the main thread if it was started there. It cannot be cancelled.</summary>
    public static async void DelayAction(Action? callback, int delay)
    {
        await Task.Delay(delay);
        callback?.Invoke();
    }

    /// <summary>A routine that calls back after a delay in seconds of game time.</summary>
    public static IEnumerable<Wait> WaitSecondsAction(float secs, Action cb)
    {
        yield return Wait.Seconds(secs);
        cb();
    }
}
