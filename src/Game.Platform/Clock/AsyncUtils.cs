namespace Game.Platform.Clock;

/// <summary>Callbacks that come later.</summary>
public static class AsyncUtils
{
    /// <summary>Calls back after real milliseconds, on the main thread when started from it. Nobody can cancel it.</summary>
    public static async void DelayAction(Action? callback, int delay)
    {
        await Task.Delay(delay);
        callback?.Invoke();
    }

    /// <summary>A routine that calls back after scaled seconds.</summary>
    public static IEnumerable<Wait> WaitSecondsAction(float secs, Action cb)
    {
        yield return Wait.Seconds(secs);
        cb();
    }
}
