using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine;

/// <summary>Limits a main loop to the runtime's frame cap and measures its frames.</summary>
public sealed partial class FramePacer
{
    // In seconds: a sleep may last a little longer than requested, so it ends early and the rest is spent in a busy loop.
    private const double SleepMargin = 0.0015;

    /// <summary>
    /// Factor on the display's refresh rate. The cap lies slightly above it, so that it only limits programs whose graphics driver does not
    /// wait for the display.
    /// </summary>
    private const float CapPerRefreshRate = 1.1f;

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

        // By default, Windows wakes a program only 64 times a second. In programs with a window, SDL has already changed that.
        if (OperatingSystem.IsWindows() && !_isSeen)
            SetShortestSleep(1);
    }

    /// <summary>Waits until the next frame is due, and returns the seconds since the previous frame started.</summary>
    public double WaitForNext()
    {
        var cap = _time.FrameCap > 0 ? _time.FrameCap : _screen.RefreshRate * CapPerRefreshRate;
        if (cap > 0)
        {
            // The next frame is due relative to the time when this one was due, so that late wake-ups do not lower the frame rate.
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

    /// <summary>Shifts the following frames so that one of them starts at this time.</summary>
    public void Meet(double time) => _due += Math.IEEERemainder(time - _due, 1.0 / _time.FrameCap);

    private void WaitUntil(double due)
    {
        var left = due - _time.RealNow;
        if (!_isSeen)
        {
            // A server's frame may start a millisecond late, and hundreds of servers share a machine: no busy loop here.
            if (left > 0)
                Thread.Sleep((int)Math.Ceiling(left * 1000));

            return;
        }

        if (left > SleepMargin)
            Thread.Sleep(TimeSpan.FromSeconds(left - SleepMargin));

        while (_time.RealNow < due)
            Thread.Yield();
    }

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint SetShortestSleep(uint milliseconds);
}
