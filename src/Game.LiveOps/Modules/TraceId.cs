namespace Game.LiveOps.Modules;

/// <summary>Correlation ids, by which a request to the live-ops services is found again in their logs, and told from its repetition.</summary>
public static class TraceId
{
    public static string New() => Guid.NewGuid().ToString();
}
