using System.Net.NetworkInformation;

namespace Game.Platform.Profiling;

/// <summary>What the system tells too slowly for a frame. Another thread asks it once a second, for as long as somebody wants to know.</summary>
internal sealed class MachineReadings : IThreadPoolWorkItem
{
    private const double SecondsBetween = 1;

    private readonly Runtime _runtime = Runtime.Current;
    private readonly IBattery? _battery = Runtime.Current.Find<IBattery>();
    private volatile Reading? _latest;
    private volatile bool _isReading;
    private bool _hasFailed;
    private double _due;

    /// <summary>None before the first one.</summary>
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
            // An interface may go while it is asked. What was read last holds until the next time.
            if (!_hasFailed)
                _runtime.Post(() => Log.Warning($"The profiler cannot read the machine's state: {exception.Message}"));

            _hasFailed = true;
        }

        _isReading = false;
    }

    private static long CountNetworkBytes() =>
        NetworkInterface.GetAllNetworkInterfaces().Select(static each => each.GetIPv4Statistics()).Sum(static each => each.BytesReceived + each.BytesSent);

    /// <param name="AllocatedMemory">Bytes of the program that hold something.</param>
    /// <param name="UnusedMemory">Those that it keeps for later.</param>
    /// <param name="ReservedMemory">Both together.</param>
    /// <param name="Battery">From 0 to 1, if there is one.</param>
    /// <param name="NetworkBytes">All that all interfaces have received and sent.</param>
    public sealed record Reading(float AllocatedMemory, float UnusedMemory, float ReservedMemory, float? Battery, long NetworkBytes);
}
