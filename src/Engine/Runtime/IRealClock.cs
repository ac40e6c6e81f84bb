using System.Diagnostics;

namespace Engine;

/// <summary>Where a runtime reads real time, which goes on while its frames stand still.</summary>
public interface IRealClock
{
    /// <summary>Seconds since any fixed moment; never runs backwards.</summary>
    double Seconds { get; }

    DateTime UtcNow { get; }
}

/// <summary>The machine's own clock.</summary>
public sealed class SystemClock : IRealClock
{
    public double Seconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
    public DateTime UtcNow => DateTime.UtcNow;
}

/// <summary>A clock that moves only when told to, for simulations.</summary>
public sealed class ManualClock : IRealClock
{
    public double Seconds { get; private set; }
    public DateTime UtcNow { get; private set; } = DateTime.UnixEpoch;

    public void Advance(double seconds)
    {
        Seconds += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }
}
