using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The source of real time for a runtime.</summary>
public interface IRealClock
{
    /// <summary>Seconds since an arbitrary fixed moment; never runs backwards.</summary>
    double Seconds { get; }

    /// <summary>Seconds since the device started, including those in which it was suspended.</summary>
    double SecondsSinceBoot => Seconds;

    /// <summary>Seconds since the device started in which it was suspended.</summary>
    double SecondsAsleep => 0;

    DateTime UtcNow { get; }

    /// <summary>The player's time zone.</summary>
    TimeZoneInfo Zone => TimeZoneInfo.Local;
}

/// <summary>The machine's own clock.</summary>
public sealed partial class SystemClock : IRealClock
{
    // The ids of the clocks that continue while the machine is suspended: CLOCK_BOOTTIME on Linux, CLOCK_MONOTONIC on macOS.
    private const int LinuxClock = 7;
    private const int MacClock = 6;

    public double Seconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <remarks>On Windows, the tick count continues while the machine is suspended.</remarks>
    public double SecondsSinceBoot => !OperatingSystem.IsWindows() && GetTime(OperatingSystem.IsMacOS() ? MacClock : LinuxClock, out var time) == 0
        ? time.Seconds + time.Nanoseconds * 1e-9
        : Environment.TickCount64 * 1e-3;

    public DateTime UtcNow => DateTime.UtcNow;

    public double SecondsAsleep
    {
        get
        {
            // Of all systems, only Windows counts suspended time in the clock that measures frames.
            var awake = OperatingSystem.IsWindows() && GetTimeAwake(out var ticks) ? ticks / (double)TimeSpan.TicksPerSecond : Seconds;
            return SecondsSinceBoot - awake;
        }
    }

    [LibraryImport("kernel32", EntryPoint = "QueryUnbiasedInterruptTime")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetTimeAwake(out ulong ticks);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out TimeSpec time);

    private readonly record struct TimeSpec(nint Seconds, nint Nanoseconds);
}

/// <summary>A clock that only advances when code tells it to, for simulations and tests.</summary>
/// <param name="start">The date at which it starts; the start of 1970 unless given.</param>
public sealed class ManualClock(DateTime? start = null) : IRealClock
{
    public double Seconds { get; private set; }
    public DateTime UtcNow { get; private set; } = start ?? DateTime.UnixEpoch;
    public TimeZoneInfo Zone { get; init; } = TimeZoneInfo.Utc;

    public void Advance(double seconds)
    {
        Seconds += seconds;
        UtcNow += TimeSpan.FromSeconds(seconds);
    }
}
