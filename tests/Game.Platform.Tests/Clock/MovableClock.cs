namespace Game.Platform.Tests.Clock;

/// <summary>A device whose clock can be put forward and back while its time since the start runs on.</summary>
internal sealed class MovableClock : IRealClock
{
    public double Seconds { get; private set; } = 1000;
    public DateTime UtcNow { get; set; } = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    public void Pass(double seconds)
    {
        Seconds += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }
}
