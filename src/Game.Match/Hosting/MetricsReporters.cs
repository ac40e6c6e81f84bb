namespace Game.Match.Hosting;

/// <summary>Sends measurements to every reporter that the running server has.</summary>
public static class MetricsReporters
{
    public static void Add(IMetricsReporter reporter) => Runtime.Current.Get<Reporters>().All.Add(reporter);

    public static void ReportCount(string name, IReadOnlyDictionary<string, string> tags, double value)
    {
        foreach (var reporter in Runtime.Current.Get<Reporters>().All)
            reporter.ReportCount(name, tags, value);
    }

    private sealed class Reporters
    {
        public List<IMetricsReporter> All { get; } = [];
    }
}
