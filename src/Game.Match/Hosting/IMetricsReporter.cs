namespace Game.Match.Hosting;

/// <summary>Takes the match server's measurements somewhere.</summary>
public interface IMetricsReporter
{
    void ReportCount(string name, IReadOnlyDictionary<string, string> tags, double value);
}
