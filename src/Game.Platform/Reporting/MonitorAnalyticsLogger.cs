namespace Game.Platform.Reporting;

/// <summary>Leaves every event as a breadcrumb, so that a crash report tells what led up to it.</summary>
public sealed class MonitorAnalyticsLogger : IAnalyticsLogger
{
    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
        ObservabilityToolsWrapper.Log($"Event: {eventId}\n{string.Concat(parameters.Select(static pair => $"{pair.Key}: {pair.Value}\n"))}");
}
