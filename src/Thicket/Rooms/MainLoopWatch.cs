namespace Thicket.Rooms;

/// <summary>Notices from another thread when a program's main loop hangs.</summary>
internal sealed class MainLoopWatch(Time time)
{
    /// <summary>No match is built as slowly as that.</summary>
    private const int LongestFrame = 30_000;

    private int _lastFrame = -1;
    private long _lastProgress;

    /// <summary>Says whether the loop goes on; ask again and again.</summary>
    public bool IsAlive()
    {
        var now = Environment.TickCount64;
        if (_lastFrame != time.FrameCount)
            (_lastFrame, _lastProgress) = (time.FrameCount, now);

        return now - _lastProgress < LongestFrame;
    }
}
