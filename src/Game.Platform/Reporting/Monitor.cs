namespace Game.Platform.Reporting;

/// <summary>A source of technical events. Every event contains its id and its default parameters.</summary>
public sealed partial class Monitor(string id, IReadOnlyDictionary<string, string>? defaultParameters = null)
{
    [Dependency] private partial IMonitoringService MonitoringService { get; }

    /// <summary>Sends an event. Its own parameters override the defaults, and empty ones are omitted.</summary>
    public void LogEvent(string eventId, IReadOnlyDictionary<string, string>? parameters = null)
    {
        var joined = new OrderedDictionary<string, string>();
        foreach (var (name, value) in (defaultParameters ?? joined).Concat(parameters ?? joined).ToArray())
            joined[name] = value;

        foreach (var name in joined.Where(static pair => pair.Key.Length == 0 || pair.Value.Length == 0).Select(static pair => pair.Key).ToArray())
            joined.Remove(name);

        MonitoringService.Send($"{id}.{eventId}", joined);
    }
}
