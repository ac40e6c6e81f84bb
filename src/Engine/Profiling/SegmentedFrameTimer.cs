namespace Engine;

/// <summary>What a frame's time is spent on.</summary>
public enum FrameSegment
{
    /// <summary>Messages and events at its beginning, and whatever follows the picture.</summary>
    Other,
    Update,
    Render,

    /// <summary>Waiting for the display, or for the next frame's time.</summary>
    Idle,
}

/// <summary>Cuts each frame into the seconds that it updates, renders, waits and does the rest.</summary>
/// <remarks>The intervals are those of the last whole frame, from the beginning of its loop to that of the next.</remarks>
public sealed class SegmentedFrameTimer
{
    private readonly IRealClock _clock;
    private readonly double[] _seconds = new double[4];
    private FrameSegment _segment;
    private double _since;
    private bool _hasBegun;

    internal SegmentedFrameTimer(IRealClock clock) => _clock = clock;

    /// <summary>Off until somebody reads the intervals, since the clock costs a little.</summary>
    public bool IsRunning { get; set; }

    public double LastUpdateInterval { get; private set; }
    public double LastRenderInterval { get; private set; }
    public double LastOtherInterval { get; private set; }

    /// <summary>All but the waiting.</summary>
    public double LastTotalCPUInterval { get; private set; }

    public double LastFrameRoundtripInterval { get; private set; }

    /// <summary>Counts the time from here on as another segment's.</summary>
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

        // Nobody knows when the first frame began.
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
