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

    /// <summary>Scaled seconds of the current frame or fixed step.</summary>
    public float Delta { get; private set; }

    /// <summary>Real seconds of the current frame.</summary>
    public float UnscaledDelta { get; private set; }

    /// <summary>A running mean of the frames' scaled seconds.</summary>
    public float SmoothDelta { get; private set; }

    /// <summary>Scaled seconds since the start.</summary>
    public double Now { get; private set; }

    /// <summary>Unscaled seconds since the start, at the frame's beginning.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>Real seconds since the start, at this very moment.</summary>
    public double RealNow => _runtime.Options.RealClock.Seconds - _realStart;

    /// <summary>The device's date, which players can change.</summary>
    /// <remarks>Bindings that read it, directly or through other properties, update every second.</remarks>
    public DateTime UtcNow
    {
        get
        {
            (Watcher.Current is { IsPatient: true } ? _spans : _seconds).Read();
            return _runtime.Options.RealClock.UtcNow;
        }
    }

    /// <summary>The date in the player's time zone. Bindings that read it update too.</summary>
    public DateTime LocalNow => ToLocal(UtcNow);

    /// <summary>Converts a time to the player's time zone.</summary>
    public DateTime ToLocal(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, _runtime.Options.RealClock.Zone);

    /// <summary>The sum of all fixed steps, in scaled seconds.</summary>
    public double FixedNow { get; private set; }

    /// <summary>Factor on the speed of scaled time; 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Seconds of one fixed step.</summary>
    public float FixedStep { get; set; } = 1f / 60;

    /// <summary>The maximum length of a frame in seconds; after a longer stall, the game does not catch up.</summary>
    public float LongestFrame { get; set; } = 1f / 3;

    /// <summary>The maximum number of frames per second; 0 for the display's refresh rate.</summary>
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
        // With the margin, a frame as long as one step runs that step in spite of rounding errors.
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
