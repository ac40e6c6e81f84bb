namespace Engine;

/// <summary>The parts into which a frame's time is divided.</summary>
public enum FrameSegment
{
    /// <summary>Messages and events at the start of the frame, and all work after rendering.</summary>
    Other,
    Update,
    Render,

    /// <summary>Waiting for the display, or until the next frame is due.</summary>
    Idle,
}

/// <summary>Measures how many seconds of each frame are spent on updates, rendering, waiting and the rest.</summary>
/// <remarks>The intervals are those of the last complete frame, from the start of one loop to the start of the next.</remarks>
public sealed class SegmentedFrameTimer
{
    private readonly IRealClock _clock;
    private readonly double[] _seconds = new double[4];
    private FrameSegment _segment;
    private double _since;
    private bool _hasBegun;

    internal SegmentedFrameTimer(IRealClock clock) => _clock = clock;

    /// <summary>Whether time is measured; off until code reads the intervals, because reading the clock costs a little.</summary>
    public bool IsRunning { get; set; }

    public double LastUpdateInterval { get; private set; }
    public double LastRenderInterval { get; private set; }
    public double LastOtherInterval { get; private set; }

    /// <summary>Seconds of the last frame without waiting.</summary>
    public double LastTotalCPUInterval { get; private set; }

    public double LastFrameRoundtripInterval { get; private set; }

    /// <summary>Counts the time from now on for another segment.</summary>
    public void Enter(FrameSegment segment)
    {
        if (!IsRunning || segment == _segment)
            return;

        Count();
        _segment = segment;
    }

    internal void BeginFrame()
    {
        if (!IsRunning)
        {
            _hasBegun = false;
            return;
        }

        Count();
        _segment = FrameSegment.Other;

        // The start of the first frame is unknown, so its interval is left out.
        if (_hasBegun)
        {
            LastUpdateInterval = _seconds[(int)FrameSegment.Update];
            LastRenderInterval = _seconds[(int)FrameSegment.Render];
            LastOtherInterval = _seconds[(int)FrameSegment.Other];
            LastTotalCPUInterval = LastUpdateInterval + LastRenderInterval + LastOtherInterval;
            LastFrameRoundtripInterval = LastTotalCPUInterval + _seconds[(int)FrameSegment.Idle];
        }

        _hasBegun = true;
        Array.Clear(_seconds);
    }

    private void Count()
    {
        var now = _clock.Seconds;
        _seconds[(int)_segment] += now - _since;
        _since = now;
    }
}
