namespace Engine.Network;

/// <summary>
/// A rate limit for new connections from one origin, because the network library remembers each connection for a while, even one that ended
/// at once.
/// </summary>
internal sealed class ArrivalLimit
{
    private const int MostAtOnce = 200;
    private const int MillisecondsToRegainOne = 10;

    /// <summary>For each origin, the time at which its count is back at 0.</summary>
    private readonly Dictionary<string, long> _busyUntil = [];

    /// <summary>Counts a connection; false when the limit is exceeded.</summary>
    /// <param name="address">The address of the client.</param>
    /// <param name="now">The time in milliseconds, from any origin.</param>
    public bool Allows(string address, long now)
    {
        foreach (var (calm, until) in _busyUntil)
        {
            if (until <= now)
                _busyUntil.Remove(calm);
        }

        var origin = Strangers.GetOrigin(address);
        var busyUntil = Math.Max(now, _busyUntil.GetValueOrDefault(origin)) + MillisecondsToRegainOne;
        if (busyUntil - now > MostAtOnce * MillisecondsToRegainOne)
            return false;

        _busyUntil[origin] = busyUntil;
        return true;
    }
}
