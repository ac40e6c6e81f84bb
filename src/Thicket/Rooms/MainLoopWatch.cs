namespace Thicket.Rooms;

/// <summary>Detects from another thread that a program's main loop hangs.</summary>
internal sealed class MainLoopWatch(Time time)
{
    /// <summary>Milliseconds. Even building a match takes less.</summary>
    private const int MaxFrameMilliseconds = 30_000;

    private int _lastFrame = -1;
    private long _lastProgress;

    /// <summary>Whether the main loop makes progress. Must be called regularly.</summary>
    public bool IsAlive()
    {
        var now = Environment.TickCount64;
        if (_lastFrame != time.FrameCount)
            (_lastFrame, _lastProgress) = (time.FrameCount, now);

        return now - _lastProgress < MaxFrameMilliseconds;
    }
}
