namespace Game.Match.Hosting;

/// <summary>Reports the match server's metrics to a collector.</summary>
public interface IMetricsReporter
{
    /// <summary>Adds a value to a counter.</summary>
    void ReportCount(string name, IReadOnlyDictionary<string, string> tags, double value);

    /// <summary>Reports a duration, which the collector summarises with others of the same name.</summary>
    void ReportSummary(string name, IReadOnlyDictionary<string, string> tags, double value);
}
