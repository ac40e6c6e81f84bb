namespace Engine;

/// <summary>The clocks of a runtime: scaled, unscaled and real.</summary>
public sealed class Time
{
    private const int SecondsOfSpan = 3;

    private readonly Runtime _runtime;
    private readonly double _realStart;
    private readonly Changes _seconds = new();
    private readonly Changes _spans = new();
    private long _second;
    private double _owedFixed;

    internal Time(Runtime runtime)
    {
        _runtime = runtime;
        _realStart = runtime.Options.RealClock.Seconds;
    }

    /// <summary>Scaled seconds that the current frame, or the current fixed step, stands for.</summary>
    public float Delta { get; private set; }

    /// <summary>Real seconds that the current frame stands for.</summary>
    public float UnscaledDelta { get; private set; }

    /// <summary>A running mean of the frame's scaled seconds.</summary>
    public float SmoothDelta { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public double Now { get; private set; }

    /// <summary>Unscaled seconds since the start, at the frame's beginning.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>Real seconds since the start, at this very moment.</summary>
    public double RealNow => _runtime.Options.RealClock.Seconds - _realStart;

    /// <summary>The device's date, which players can change.</summary>
    /// <remarks>Whatever is on screen and asks for it, also through other clocks, follows it second by second.</remarks>
    public DateTime UtcNow
    {
        get
        {
            (Watcher.Current is { IsPatient: true } ? _spans : _seconds).Read();
            return _runtime.Options.RealClock.UtcNow;
        }
    }

    /// <summary>The date where the player lives, whose day ends at his midnight. It is followed as well.</summary>
    public DateTime LocalNow => ToLocal(UtcNow);

    /// <summary>What the clocks where the player lives show at a moment.</summary>
    public DateTime ToLocal(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, _runtime.Options.RealClock.Zone);

    /// <summary>Scaled seconds that fixed steps have covered.</summary>
    public double FixedNow { get; private set; }

    /// <summary>How fast scaled time runs; 0 holds it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Seconds of one fixed step.</summary>
    public float FixedStep { get; set; } = 1f / 60;

    /// <summary>The longest time that one frame can stand for, so that a stall is not caught up step by step.</summary>
    public float LongestFrame { get; set; } = 1f / 3;

    /// <summary>The most frames a second; 0 for as many as the display shows.</summary>
    public int FrameCap { get; set; }

    public int FrameCount { get; private set; }

    public bool InFixedStep { get; private set; }

    /// <summary>Seconds since the start on one of the clocks.</summary>
    public double On(Clock clock) =>
        clock switch
        {
            Clock.Scaled => Now,
            Clock.Unscaled => UnscaledNow,
            _ => RealNow,
        };

    internal void Advance(double seconds)
    {
        FrameCount++;
        UnscaledDelta = (float)seconds;
        UnscaledNow += seconds;
        var scaled = Math.Min(seconds, LongestFrame) * Scale;
        Delta = (float)scaled;
        SmoothDelta = FrameCount == 1 ? Delta : SmoothDelta + (Delta - SmoothDelta) * 0.2f;
        Now += scaled;
        _owedFixed += scaled;
        TellSecond();
    }

    internal void RunFixedSteps(Action step)
    {
        var frameDelta = Delta;
        InFixedStep = true;
        Delta = FixedStep;
        // The margin lets a frame of exactly one step's length take that step in spite of rounding.
        while (_owedFixed >= FixedStep - 1e-6)
        {
            _owedFixed -= FixedStep;
            FixedNow += FixedStep;
            step();
        }

        Delta = frameDelta;
        InFixedStep = false;
    }

    private void TellSecond()
    {
        var second = _runtime.Options.RealClock.UtcNow.Ticks / TimeSpan.TicksPerSecond;
        if (second == _second)
            return;

        var isSpanOver = second / SecondsOfSpan != _second / SecondsOfSpan;
        _second = second;
        _seconds.Raise();
        if (isSpanOver)
            _spans.Raise();
    }
}
