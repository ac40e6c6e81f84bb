namespace Engine.Network;

/// <summary>A rate limit: bounds how often connections are made from one place, because the library remembers each for a while, even one that ended at once.</summary>
internal sealed class ArrivalLimit
{
    private const int MostAtOnce = 200;
    private const int MillisecondsToRegainOne = 10;

    /// <summary>For each origin, the time at which all that came from there is forgotten.</summary>
    private readonly Dictionary<string, long> _busyUntil = [];

    /// <summary>Counts an arrival; false for one too many.</summary>
    /// <param name="address">Where from.</param>
    /// <param name="now">Milliseconds, from any origin.</param>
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
