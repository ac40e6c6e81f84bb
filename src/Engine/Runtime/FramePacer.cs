namespace Engine;

/// <summary>Holds a main loop to the runtime's frame cap and measures its frames.</summary>
public sealed class FramePacer
{
    // Sleeping may last a little longer than asked.
    private const double Caution = 0.0015;

    private readonly Time _time;
    private double _last;

    public FramePacer(Runtime runtime)
    {
        _time = runtime.Time;
        _last = _time.RealNow;
    }

    /// <summary>Waits until the next frame may begin, and gives the seconds since the last one did.</summary>
    public double WaitForNext()
    {
        if (_time.FrameCap > 0)
            WaitUntil(_last + 1.0 / _time.FrameCap);

        var now = _time.RealNow;
        var seconds = now - _last;
        _last = now;
        return seconds;
    }

    private void WaitUntil(double due)
    {
        if (due - _time.RealNow is var left && left > Caution)
            Thread.Sleep(TimeSpan.FromSeconds(left - Caution));

        while (_time.RealNow < due)
            Thread.Yield();
    }
}
