namespace Game.Platform.Reporting;

/// <summary>Takes technical events; a program that has such a service puts it into its runtime.</summary>
public interface IMonitoringService
{
    void Send(string eventId, IReadOnlyDictionary<string, string> parameters);
}

/// <summary>Keeps them with all other events.</summary>
[Service<IMonitoringService>(IsDefault = true)]
public sealed partial class MonitoringEvents : IMonitoringService
{
    [Dependency] private partial GameAnalytics Analytics { get; }

    public void Send(string eventId, IReadOnlyDictionary<string, string> parameters) => Analytics.SendEvent(eventId, parameters);
}
