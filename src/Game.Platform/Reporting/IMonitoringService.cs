namespace Game.Platform.Reporting;

/// <summary>Receives technical events. A program with a separate service registers it in its runtime.</summary>
public interface IMonitoringService
{
    void Send(string eventId, IReadOnlyDictionary<string, string> parameters);
}

/// <summary>Sends technical events to analytics.</summary>
[Service<IMonitoringService>(IsDefault = true)]
public sealed partial class MonitoringEvents : IMonitoringService
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    public void Send(string eventId, IReadOnlyDictionary<string, string> parameters) => Analytics.SendEvent(eventId, parameters);
}
