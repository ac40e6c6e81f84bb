namespace Game.Platform.Reporting;

/// <summary>Takes technical events; a program that has such a service puts it into its runtime.</summary>
public interface IMonitoringService
{
    void Send(string eventId, IReadOnlyDictionary<string, string> parameters);
}
