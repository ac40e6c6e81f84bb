namespace Game.Platform.Reporting;

/// <summary>Adds every event as a breadcrumb to crash reports.</summary>
public sealed class MonitorAnalyticsLogger : IAnalyticsLogger
{
    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
        ObservabilityToolsWrapper.Log($"Event: {eventId}\n{string.Concat(parameters.Select(static pair => $"{pair.Key}: {pair.Value}\n"))}");
}
