using System.Net.NetworkInformation;

namespace Game.Platform.Profiling;

/// <summary>
/// Values of the operating system that take too long to read within a frame. Another thread reads them once a second while they are in use.
/// </summary>
internal sealed class MachineReadings : IThreadPoolWorkItem
{
    private const double SecondsBetween = 1;

    private readonly Runtime _runtime = Runtime.Current;
    private readonly IBattery? _battery = Runtime.Current.Find<IBattery>();
    private volatile Reading? _latest;
    private volatile bool _isReading;
    private bool _hasFailed;
    private double _due;

    /// <summary>The latest reading; none before the first one.</summary>
    public Reading? Latest
    {
        get
        {
            var now = _runtime.Time.UnscaledNow;
            if (now >= _due && !_isReading)
            {
                _due = now + SecondsBetween;
                _isReading = true;
                ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
            }

            return _latest;
        }
    }

    void IThreadPoolWorkItem.Execute()
    {
        try
        {
            var unused = Math.Max(0, GC.GetGCMemoryInfo().TotalCommittedBytes - GC.GetTotalMemory(forceFullCollection: false));
            var reserved = Environment.WorkingSet;
            _latest = new Reading(reserved - unused, unused, reserved, _battery?.Level, CountNetworkBytes());
        }
        catch (Exception exception)
        {
            // A network interface may be removed during the reading. The last values stay valid until the next one.
            if (!_hasFailed)
                _runtime.Post(() => Log.Warning($"The profiler cannot read the machine's state: {exception.Message}"));

            _hasFailed = true;
        }

        _isReading = false;
    }

    private static long CountNetworkBytes() =>
        NetworkInterface.GetAllNetworkInterfaces().Select(static each => each.GetIPv4Statistics()).Sum(static each => each.BytesReceived + each.BytesSent);

    /// <param name="AllocatedMemory">Memory in use, in bytes.</param>
    /// <param name="UnusedMemory">Memory that the program reserves for later, in bytes.</param>
    /// <param name="ReservedMemory">The sum of both.</param>
    /// <param name="Battery">From 0 to 1; none without a battery.</param>
    /// <param name="NetworkBytes">The bytes that all network interfaces have received and sent.</param>
    public sealed record Reading(float AllocatedMemory, float UnusedMemory, float ReservedMemory, float? Battery, long NetworkBytes);
}
