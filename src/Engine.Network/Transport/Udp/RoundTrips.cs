namespace Engine.Network;

/// <summary>
/// Estimates the network's round-trip time without the time that pings wait at the server, which reads packets only once a frame.
/// </summary>
internal sealed class RoundTrips
{
    /// <summary>The mean wait in milliseconds: half a frame of a match server.</summary>
    private const int MeanWait = 12;

    private readonly int[] _latest = new int[6];
    private int _count;

    /// <summary>Adds a measured round trip in milliseconds.</summary>
    public void Add(int milliseconds) => _latest[_count++ % _latest.Length] = milliseconds;

    /// <summary>Subtracts the wait from the average round-trip time.</summary>
    public int Correct(int average)
    {
        if (_count == 0)
            return average;

        // The result is never below the quickest answer, which has hardly waited.
        var quickest = _latest[0];
        foreach (var each in _latest.AsSpan(0, Math.Min(_count, _latest.Length)))
            quickest = Math.Min(quickest, each);

        return Math.Max(Math.Min(quickest, average), average - MeanWait);
    }
}
