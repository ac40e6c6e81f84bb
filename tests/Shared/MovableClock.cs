namespace Game.Testing;

/// <summary>A device whose clock can be put forward and back while its time since the start runs on.</summary>
internal sealed class MovableClock : IRealClock
{
    private double _slept;

    public double Seconds { get; private set; } = 1000;
    public double SecondsSinceBoot => Seconds + _slept;
    public DateTime UtcNow { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The lid was closed for so long: every timer stood still.</summary>
    public void Sleep(double seconds)
    {
        _slept += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }

    public void Pass(double seconds)
    {
        Seconds += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }
}
