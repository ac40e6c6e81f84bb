namespace Game.Testing;

/// <summary>A device clock that tests can set forward and back, independent of the time since the device started.</summary>
internal sealed class MovableClock : IRealClock
{
    private double _slept;

    public double Seconds { get; private set; } = 1000;
    public double SecondsSinceBoot => Seconds + _slept;
    public DateTime UtcNow { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Simulates a device that was asleep for some seconds, in which its timers stood still.</summary>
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
