namespace Game.Platform.NetMetrics;

/// <summary>What a connection is for.</summary>
public enum NetMetricsGameRoom
{
    Gameplay,
    Metagame,
}

/// <summary>Hears a report: the name of the event, its facts, and whether it is told once only.</summary>
public delegate void NetMetricsListener(string eventId, IReadOnlyDictionary<string, string> facts, bool oneTime);

/// <summary>A connection that is measured. What nobody knows is -1.</summary>
/// <param name="RoundTrip">Brings the milliseconds there and back.</param>
/// <param name="Loss">Brings the packets of a hundred that get lost.</param>
/// <param name="Rollbacks">Brings how often the game had to take something back.</param>
/// <param name="Connected">Tells whether there is a connection; without it, there is.</param>
public sealed record NetMetricsClient(Func<int>? RoundTrip, Func<int>? Loss = null, Func<int>? Rollbacks = null, Func<bool>? Connected = null)
{
    private const int LongestRoundTrip = 20_000;

    public int GetRTT => Math.Min(RoundTrip?.Invoke() ?? -1, LongestRoundTrip);
    public int GetLoss => Loss?.Invoke() ?? -1;
    public int RollBackCount => Rollbacks?.Invoke() ?? -1;
    public bool IsConnected => Connected?.Invoke() ?? true;
}
