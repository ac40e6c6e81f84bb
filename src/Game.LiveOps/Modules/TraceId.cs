namespace Game.LiveOps.Modules;

/// <summary>Correlation ids for requests to the live-ops services. They identify
/// a request in the services' logs, and a retry of the same request.</summary>
public static class TraceId
{
    public static string New() => Guid.NewGuid().ToString();
}
