using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine;

/// <summary>Holds a main loop to the runtime's frame cap and measures its frames.</summary>
public sealed partial class FramePacer
{
    // Sleeping may last a little longer than asked.
    private const double Caution = 0.0015;

    /// <summary>A little more often than the display shows a picture: this holds only those back whose driver does not wait for it.</summary>
    private const float Unsynchronized = 1.1f;

    private readonly Runtime _runtime;
    private readonly Time _time;
    private readonly Screen _screen;
    private readonly bool _isSeen;
    private double _due;
    private double _last;

    public FramePacer(Runtime runtime)
    {
        _runtime = runtime;
        _time = runtime.Time;
        _screen = runtime.Get<Screen>();
        _isSeen = !runtime.Options.Headless;
        _due = _last = _time.RealNow;

        // Unless asked for more, Windows wakes a program only 64 times a second. SDL has asked for all that have a window.
        if (OperatingSystem.IsWindows() && !_isSeen)
            SetShortestSleep(1);
    }

    /// <summary>Waits until the next frame may begin, and gives the seconds since the last one did.</summary>
    public double WaitForNext()
    {
        var cap = _time.FrameCap > 0 ? _time.FrameCap : _screen.RefreshRate * Unsynchronized;
        if (cap > 0)
        {
            // Counting from when the frame was due keeps the rate, however late each sleep ends.
            _due = Math.Max(_due + 1.0 / cap, _time.RealNow);
            var timer = _runtime.Loop.Timer;
            timer.Enter(FrameSegment.Idle);
            using (_runtime.Profiler.Measure("Wait"))
                WaitUntil(_due);

            timer.Enter(FrameSegment.Other);
        }

        var now = _time.RealNow;
        var seconds = now - _last;
        _last = now;
        return seconds;
    }

    /// <summary>Shifts the coming frames so that one of them begins at this time.</summary>
    public void Meet(double time) => _due += Math.IEEERemainder(time - _due, 1.0 / _time.FrameCap);

    private void WaitUntil(double due)
    {
        var left = due - _time.RealNow;
        if (!_isSeen)
        {
            // Nobody sees a server's frame come a millisecond late, but hundreds of them share a machine.
            if (left > 0)
                Thread.Sleep((int)Math.Ceiling(left * 1000));

            return;
        }

        if (left > Caution)
            Thread.Sleep(TimeSpan.FromSeconds(left - Caution));

        while (_time.RealNow < due)
            Thread.Yield();
    }

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint SetShortestSleep(uint milliseconds);
}
