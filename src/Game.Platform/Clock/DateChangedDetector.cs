namespace Game.Platform.Clock;

/// <summary>Detects whether the device's clock was changed, or the device restarted, since the time was last validated.</summary>
/// <remarks>It compares the moment of the device's start, as computed from its clock. A change of the clock moves that moment, too.</remarks>
public sealed class DateChangedDetector
{
    private static readonly TimeSpan Tolerance = TimeSpan.FromSeconds(10);

    private readonly string _key;
    private DateTime _trustedStart;

    public DateChangedDetector(string key)
    {
        _key = key;
        _trustedStart = StoredTime.Read(key) ?? DateTime.MinValue;
    }

    private static DateTime DeviceStart
    {
        get
        {
            var runtime = Runtime.Current;
            return runtime.Time.UtcNow - TimeSpan.FromSeconds(runtime.Options.RealClock.SecondsSinceBoot);
        }
    }

    /// <summary>Accepts the present time of the device's clock as valid.</summary>
    public void ValidateDate()
    {
        _trustedStart = DeviceStart;
        StoredTime.Write(_key, _trustedStart);
    }

    public bool IsDateSameSinceLastValidation() => (DeviceStart - _trustedStart).Duration() < Tolerance;
}
