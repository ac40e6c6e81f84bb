namespace Engine.Network;

/// <summary>Tells how long the way to a server and back takes, apart from how long pings wait there: it reads what arrived once a frame.</summary>
internal sealed class RoundTrips
{
    /// <summary>Milliseconds: half a frame of a match server.</summary>
    private const int MeanWait = 12;

    private readonly int[] _latest = new int[6];
    private int _count;

    /// <summary>Notes the milliseconds from a ping to its answer.</summary>
    public void Add(int milliseconds) => _latest[_count++ % _latest.Length] = milliseconds;

    /// <summary>The way's part of what pings took on average, or are taking now.</summary>
    public int Correct(int average)
    {
        if (_count == 0)
            return average;

        // An answer that was quicker has waited less, so that there is less to take off.
        var quickest = _latest[0];
        foreach (var each in _latest.AsSpan(0, Math.Min(_count, _latest.Length)))
            quickest = Math.Min(quickest, each);

        return Math.Max(Math.Min(quickest, average), average - MeanWait);
    }
}
