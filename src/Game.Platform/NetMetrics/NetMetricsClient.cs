namespace Game.Platform.NetMetrics;

/// <summary>The purpose of a connection.</summary>
public enum NetMetricsGameRoom
{
    Gameplay,
    Metagame,
}

/// <summary>Receives a report: the name of the event, its values, and whether it is sent only once.</summary>
public delegate void NetMetricsListener(string eventId, IReadOnlyDictionary<string, string> facts, bool oneTime);

/// <summary>A connection to measure. Unknown values are -1.</summary>
/// <param name="RoundTrip">Returns the round-trip time in milliseconds.</param>
/// <param name="Loss">Returns the lost packets in per cent.</param>
/// <param name="Rollbacks">Returns the number of rollbacks of the match simulation.</param>
/// <param name="Connected">Returns whether the connection is open. Without it, the connection counts as open.</param>
public sealed record NetMetricsClient(Func<int>? RoundTrip, Func<int>? Loss = null, Func<int>? Rollbacks = null, Func<bool>? Connected = null)
{
    private const int MaxRoundTripMilliseconds = 20_000;

    public int GetRTT => Math.Min(RoundTrip?.Invoke() ?? -1, MaxRoundTripMilliseconds);
    public int GetLoss => Loss?.Invoke() ?? -1;
    public int RollBackCount => Rollbacks?.Invoke() ?? -1;
    public bool IsConnected => Connected?.Invoke() ?? true;
}
