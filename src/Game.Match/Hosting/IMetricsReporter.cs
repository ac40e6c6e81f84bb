namespace Game.Match.Hosting;

/// <summary>Takes the match server's measurements somewhere.</summary>
public interface IMetricsReporter
{
    /// <summary>Something happened so many times.</summary>
    void ReportCount(string name, IReadOnlyDictionary<string, string> tags, double value);

    /// <summary>Something took so long, and is summed up with others of its kind.</summary>
    void ReportSummary(string name, IReadOnlyDictionary<string, string> tags, double value);
}
