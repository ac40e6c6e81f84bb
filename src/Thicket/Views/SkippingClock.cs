namespace Thicket.Views;

/// <summary>A clock that runs normally, but from which code that waits can skip time.</summary>
internal sealed class SkippingClock : IRealClock
{
    private readonly SystemClock _clock = new();
    private double _skipped;
    private double? _stoppedAt;

    public double Seconds => (_stoppedAt ?? _clock.Seconds) + _skipped;

    public DateTime UtcNow => _clock.UtcNow.AddSeconds(_skipped);

    /// <summary>Stops the clock, so that time only passes by skipping. Slow drawing then does not change the pictures.</summary>
    public void Stop() => _stoppedAt ??= _clock.Seconds;

    public void Skip(double seconds) => _skipped += seconds;
}
