using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Where a runtime reads real time, which goes on while its frames stand still.</summary>
public interface IRealClock
{
    /// <summary>Seconds since any fixed moment; never runs backwards.</summary>
    double Seconds { get; }

    /// <summary>Seconds since the device started, also those that it slept.</summary>
    double SecondsSinceBoot => Seconds;

    /// <summary>Those of <see cref="SecondsSinceBoot"/> that it slept.</summary>
    double SecondsAsleep => 0;

    DateTime UtcNow { get; }

    /// <summary>What the clocks on the player's wall follow.</summary>
    TimeZoneInfo Zone => TimeZoneInfo.Local;
}

/// <summary>The machine's own clock.</summary>
public sealed partial class SystemClock : IRealClock
{
    // The numbers of the clocks that run on while the machine sleeps: CLOCK_BOOTTIME of Linux, and CLOCK_MONOTONIC of a Mac.
    private const int LinuxClock = 7;
    private const int MacClock = 6;

    public double Seconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <remarks>On Windows the tick count runs on as well.</remarks>
    public double SecondsSinceBoot => !OperatingSystem.IsWindows() && GetTime(OperatingSystem.IsMacOS() ? MacClock : LinuxClock, out var time) == 0
        ? time.Seconds + time.Nanoseconds * 1e-9
        : Environment.TickCount64 * 1e-3;

    public DateTime UtcNow => DateTime.UtcNow;

    public double SecondsAsleep
    {
        get
        {
            // Only on Windows the clock of frames runs on during sleep.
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

/// <summary>A clock that moves only when told to, for simulations.</summary>
/// <param name="start">The date at which it begins; that of 1970 unless given.</param>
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
