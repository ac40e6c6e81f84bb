namespace Thicket.Views;

/// <summary>Goes as always, but lets whoever waits for something skip the time until then.</summary>
internal sealed class SkippingClock : IRealClock
{
    private readonly SystemClock _clock = new();
    private double _skipped;
    private double? _stoppedAt;

    public double Seconds => (_stoppedAt ?? _clock.Seconds) + _skipped;

    public DateTime UtcNow => _clock.UtcNow.AddSeconds(_skipped);

    /// <summary>From now on time passes only by skipping, however long the pictures take that are made meanwhile.</summary>
    public void Stop() => _stoppedAt ??= _clock.Seconds;

    public void Skip(double seconds) => _skipped += seconds;
}
