using Game.Platform.Reporting;

namespace Game.Platform.Tests.RemoteSettings;

/// <summary>Records the reported analytics events.</summary>
internal sealed class RecordedAnalytics : IAnalyticsLogger
{
    public List<string> Events { get; } = [];

    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) =>
        Events.Add($"{eventId} {string.Join(' ', parameters.Values)}");
}
