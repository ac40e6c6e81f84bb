namespace Game.Platform.Clock;

/// <summary>Notices that the device's clock was moved, or the device restarted, since the time was last known to be right.</summary>
/// <remarks>The moment at which the device started, as its clock has it now, moves with that clock.</remarks>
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

    /// <summary>Trusts the device's clock as it is now.</summary>
    public void ValidateDate()
    {
        _trustedStart = DeviceStart;
        StoredTime.Write(_key, _trustedStart);
    }

    public bool IsDateSameSinceLastValidation() => (DeviceStart - _trustedStart).Duration() < Tolerance;
}
