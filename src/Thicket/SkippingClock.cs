namespace Thicket;

/// <summary>Goes as always, but lets whoever waits for something skip the time until then.</summary>
internal sealed class SkippingClock : IRealClock
{
    private readonly SystemClock _clock = new();
    private double _skipped;

    public double Seconds => _clock.Seconds + _skipped;

    public DateTime UtcNow => _clock.UtcNow.AddSeconds(_skipped);

    public void Skip(double seconds) => _skipped += seconds;
}
