namespace Engine.Network;

/// <summary>Counts who came lately, because the library remembers every connection for a while, even one that ended at once.</summary>
internal sealed class ArrivalLimit
{
    /// <summary>A school class comes at once, and some of it twice.</summary>
    private const int MostOfOneOrigin = 100;

    private readonly Queue<(string Origin, long Time)> _arrivals = [];
    private readonly Dictionary<string, int> _counts = [];

    /// <summary>Counts an arrival; false for one too many from the same place.</summary>
    /// <param name="address">Where from.</param>
    /// <param name="now">Milliseconds, from any origin.</param>
    public bool Allows(string address, long now)
    {
        while (_arrivals.TryPeek(out var oldest) && now - oldest.Time > UdpSettings.MostSilence)
        {
            _arrivals.Dequeue();
            if (--_counts[oldest.Origin] == 0)
                _counts.Remove(oldest.Origin);
        }

        var origin = Strangers.GetOrigin(address);
        var count = _counts.GetValueOrDefault(origin);
        if (count >= MostOfOneOrigin)
            return false;

        _counts[origin] = count + 1;
        _arrivals.Enqueue((origin, now));
        return true;
    }
}
